/*
 * Lists the fields of each remote configuration for the engine's Fields object, which gets each
 * name along with its member. The defaults live in the header, so a field left out of its Describe
 * would keep its default whatever the remote side holds.
 */
#include "game/hole/HoleConfigs.h"

namespace game {

void HoleGrowthConfig::Describe(Fields& f) {
  f(NAMED(Active))(NAMED(FTUE))(NAMED(Normal))(NAMED(Hard))(NAMED(VeryHard))(NAMED(ObjectSizeToPoints))(NAMED(BotSizeToPoints));
}

void GamePlayConfig::Describe(Fields& f) {
  // Renaming a member here also renames its remote key.
  f(NAMED(defaultMaterialDynamicFriction))(NAMED(defaultMaterialStaticFriction))(NAMED(HoleSpeedActive))(NAMED(HoleSpeedMin));
  f(NAMED(HoleSpeedMax))(NAMED(HoleSizeActive))(NAMED(HoleSizeMin))(NAMED(HoleSizeMax))(NAMED(highlightObjects));
  f(NAMED(highlightObjectsAreaMin))(NAMED(highlightObjectsAreaMax))(NAMED(highlightMaxLevelDiff))(NAMED(highlightMaxThickness));
  f(NAMED(highlightMinThickness))(NAMED(MapsWithStacks))(NAMED(OutOfBoundsMechanic))(NAMED(ApplySlowTimeWhenFrameRateDropsFix));
}

void PhysicsInterpolationConfig::Describe(Fields& f) { f(NAMED(Enabled)); }

void FallingObjectPointOverrideConfig::Describe(Fields& f) { f(NAMED(Enabled))(NAMED(CityWallValue)); }

void VFXConfig::Describe(Fields& f) { f(NAMED(HoleVFXListName)); }

}  // namespace game

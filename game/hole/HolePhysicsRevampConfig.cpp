/*
 * Names the fields that an asset may fill for the physics of holes and falling objects. The
 * dictionary is keyed by the level an object requires, and each entry's mass and drags are
 * described by Overrides itself.
 */
#include "game/hole/HolePhysicsRevampConfig.h"

#include "game/hole/GamePhysicsConfig.h"

namespace game {

void HolePhysicsRevampConfig::Describe(Fields& f) {
  f(NAMED(HoleMass))(NAMED(PlayerHoleBaseSpeed))(NAMED(BotHoleBaseSpeed))(NAMED(HoleInsideMaterial))(NAMED(HolefloorMaterial));
  f(NAMED(MovablesPhysicMaterial))(NAMED(FallingObjectOverridesEnabled))(NAMED(FallingObjectsOverridesConfig));
  f(NAMED(CountFallingObjectAsEatWorldThresholdY));
}

void FallingObjectsOverridesConfig::Describe(Fields& f) { f(NAMED(m_fallingObjectsOverridesDict)); }

void FallingObjectsOverridesConfig::Overrides::Describe(Fields& f) { f(NAMED(Mass))(NAMED(AngularDrag))(NAMED(Drag)); }

}  // namespace game

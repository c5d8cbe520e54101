/*
 * Applies the remote physics values once, in the constructor, and then just holds the results in
 * public fields. Two helpers find the current map's id and the unblocker; the rest writes what
 * GamePhysicsConfig has parsed into the hole physics asset and its materials. Initialize of that
 * config therefore has to run first, and the current level has to be set, since its map is looked
 * at this one time.
 */
#include "game/hole/GameConfigsService.h"

#include "game/core/LogChannels.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/hole/HoleUnblocker.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/system/ABTestLoader.h"

namespace game {

// A missing service, level or map gives an empty id instead of an error.
static std::string CurrentMapId(const Ptr<LevelsService>& levels) {
  const Ref<LevelConfig> level = levels ? levels->CurrentLevel() : Ref<LevelConfig>();
  const Ref<MapParameters> map = level ? level->MapParameters() : Ref<MapParameters>();
  return map ? map->MapId() : std::string();
}

static Ref<HoleUnblockerConfig> ChooseUnblocker(const Ref<HoleUnblockerConfigList>& unblockers) {
  if (!unblockers || unblockers->m_configs.Count() == 0) return {};
  const std::string name = ABTestLoader::GetRemoteConfig<UnblockerConfig>()->ConfigName;
  if (const Ref<HoleUnblockerConfig>* chosen = unblockers->m_configs.Find(name)) return *chosen;
  LogChannels::Debug.LogError("[Hole Unblocker] Could not find HoleUnblockerConfig with name " + name +
                              ". Falling back to default config.");
  // The first entry exists, because an empty list has returned above.
  return (*unblockers->m_configs.begin()).value;
}

// holePhysics is copied where its neighbours are moved, because the body still needs it.
GameConfigsService::GameConfigsService(Ptr<LevelsService> levels, Ref<game::HolePhysicsRevampConfig> holePhysics,
                                       Ref<game::MapBoundsConfig> mapBounds, Ref<HoleUnblockerConfigList> unblockers,
                                       Ref<game::MovablePhysicsSettings> movablePhysics, Ptr<GamePhysicsConfig> physics,
                                       Ptr<FallingObjectsKinematicConfig> kinematic, Ref<ICityMapABTestProvider> cityTest)
    : HolePhysicsRevampConfig(holePhysics), MapBoundsConfig(std::move(mapBounds)), MovablePhysicsSettings(std::move(movablePhysics)) {
  FallingObjectsKinematicSecondsSleepingToBecomeKinematic = kinematic->SecondsSleepingToBecomeKinematic;
  FallingObjectsKinematicSecondsFrequencyToCheckSleeping = kinematic->SecondsFrequencyToCheckSleeping;
  // Needs all four conditions: without a city test provider the feature stays off whatever the
  // config says.
  FallingObjectKinematicActiveInCurrentLevel = kinematic->IsActive && CurrentMapId(levels) == kinematic->MapId && cityTest &&
                                               cityTest->CurrentMapCityABTest() == CityMapABTests::CITY_FALLING_OBJECTS_KINEMATIC_ABTEST;
  if (kinematic->IsActive &&
      (kinematic->MapId != "City" || kinematic->SecondsSleepingToBecomeKinematic <= 0 || kinematic->SecondsFrequencyToCheckSleeping <= 0))
    LogChannels::Default.LogError("[GameConfigsService] FallingObjectsKinematicConfig is active with values that can't work: MapId " +
                                  kinematic->MapId + " (only City can), and seconds that must be above 0.");

  // Comes before the return below, so the unblocker is chosen even without a hole physics asset.
  HoleUnblockerConfig = ChooseUnblocker(unblockers);
  if (!holePhysics) return;
  physics->ParsedInnerHolePhysicMaterial.ApplyToPhysicMaterial(holePhysics->HoleInsideMaterial);
  physics->ParsedFloorHolePhysicMaterial.ApplyToPhysicMaterial(holePhysics->HolefloorMaterial);
  holePhysics->SetEatDelay(physics->EatDelay);
  holePhysics->SetFallingObjectOverridesEnabled(physics->FallingObjectsOverridesEnabled);
  // Replaces the table whole, so sizes from an earlier match don't linger.
  if (holePhysics->FallingObjectsOverridesConfig)
    holePhysics->FallingObjectsOverridesConfig->m_fallingObjectsOverridesDict = physics->ParsedFallingObjectsOverridesDict;
}

void MapBoundsConfig::Describe(Fields& fields) { fields(NAMED(m_outOfBoundsHintLine)); }

}  // namespace game

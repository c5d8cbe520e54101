#include "game/match/GameConfigsService.h"

#include "game/core/LogChannels.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"

namespace game {

static std::string CurrentMapId(const Ptr<LevelsService>& levels) {
  const Ref<LevelConfig> level = levels ? levels->CurrentLevel() : Ref<LevelConfig>();
  const Ref<MapParameters> map = level ? level->MapParameters() : Ref<MapParameters>();
  return map ? map->MapId() : std::string();
}

GameConfigsService::GameConfigsService(Ptr<LevelsService> levels, Ref<game::HolePhysicsRevampConfig> holePhysics,
                                       Ref<game::MapBoundsConfig> mapBounds, Ref<HoleUnblockerConfigList>,
                                       Ref<game::MovablePhysicsSettings> movablePhysics, Ptr<GamePhysicsConfig> physics,
                                       Ptr<FallingObjectsKinematicConfig> kinematic, Ref<ICityMapABTestProvider> cityTest)
    : HolePhysicsRevampConfig(holePhysics), MapBoundsConfig(std::move(mapBounds)), MovablePhysicsSettings(std::move(movablePhysics)) {
  FallingObjectsKinematicSecondsSleepingToBecomeKinematic = kinematic->SecondsSleepingToBecomeKinematic;
  FallingObjectsKinematicSecondsFrequencyToCheckSleeping = kinematic->SecondsFrequencyToCheckSleeping;
  FallingObjectKinematicActiveInCurrentLevel = kinematic->IsActive && CurrentMapId(levels) == kinematic->MapId && cityTest &&
                                               cityTest->CurrentMapCityABTest() == CityMapABTests::CITY_FALLING_OBJECTS_KINEMATIC_ABTEST;
  if (kinematic->IsActive &&
      (kinematic->MapId != "City" || kinematic->SecondsSleepingToBecomeKinematic <= 0 || kinematic->SecondsFrequencyToCheckSleeping <= 0))
    LogChannels::Default.LogError("[GameConfigsService] FallingObjectsKinematicConfig is active with values that can't work: MapId " +
                                  kinematic->MapId + " (only City can), and seconds that must be above 0.");

  if (!holePhysics) return;
  physics->ParsedInnerHolePhysicMaterial.ApplyToPhysicMaterial(holePhysics->HoleInsideMaterial);
  physics->ParsedFloorHolePhysicMaterial.ApplyToPhysicMaterial(holePhysics->HolefloorMaterial);
  holePhysics->SetEatDelay(physics->EatDelay);
  holePhysics->SetFallingObjectOverridesEnabled(physics->FallingObjectsOverridesEnabled);
  if (holePhysics->FallingObjectsOverridesConfig)
    holePhysics->FallingObjectsOverridesConfig->m_fallingObjectsOverridesDict = physics->ParsedFallingObjectsOverridesDict;
}

}  // namespace game

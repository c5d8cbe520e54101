#pragma once
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"
#include "game/hole/GamePhysicsConfig.h"

namespace game {

class HoleUnblockerConfig;
class HoleUnblockerConfigList;
class LevelsService;
class MovablePhysicsSettings;
struct FallingObjectsKinematicConfig;
struct ICityMapABTestProvider;

class MapBoundsConfig : public Asset {
public:
  Ref<SceneObject> m_outOfBoundsHintLine;  // template: leads the player back into the map
  void Describe(Fields&) override;
};

// Puts the remote values into the shared physics assets at the start of each match, and hands those out.
class GameConfigsService : public Object, public virtual IService {
public:
  GameConfigsService(Ptr<LevelsService>, Ref<HolePhysicsRevampConfig>, Ref<MapBoundsConfig>, Ref<HoleUnblockerConfigList>,
                     Ref<MovablePhysicsSettings>, Ptr<GamePhysicsConfig>, Ptr<FallingObjectsKinematicConfig>, Ref<ICityMapABTestProvider>);
  void Dispose() override {}

  Ref<game::HolePhysicsRevampConfig> HolePhysicsRevampConfig;
  Ref<game::MapBoundsConfig> MapBoundsConfig;
  Ref<game::MovablePhysicsSettings> MovablePhysicsSettings;
  Ref<game::HoleUnblockerConfig> HoleUnblockerConfig;       // none: there isn't any
  bool FallingObjectKinematicActiveInCurrentLevel = false;  // what sleeps for long leaves the simulation
  float FallingObjectsKinematicSecondsSleepingToBecomeKinematic = 5, FallingObjectsKinematicSecondsFrequencyToCheckSleeping = 0.16f;
};

}  // namespace game

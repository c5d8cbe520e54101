#pragma once
#include <vector>

#include "game/core/IService.h"
#include "game/system/RemoteConfig.h"

namespace game {

class Hole;
class LevelsService;
class WorldBendCulling;

struct GameplayBendyWorldConfig : RemoteConfig {
  bool IsActive = false;
  float WorldSize = 300, WorldHeight = 100;  // so far away it lies so much lower
  int MinLevelIndex = 0, MaxLevelIndex = 4;
  float CameraCullingExpandTop = 0.5f, CameraCullingExpandBottom = 0, CameraCullingExpandSides = 0.2f;
  void Describe(Fields&) override;
};

// Bends the city's first levels round the point that the camera follows.
class GameplayBendyWorldService : public Object, public virtual IService {
public:
  GameplayBendyWorldService(Ptr<LevelsService> levels, Ptr<GameplayBendyWorldConfig> config)
      : m_levelsService(std::move(levels)), m_gameplayBendyWorldConfig(std::move(config)) {}
  void Initialize();  // decides for this match
  void SetupHolesHUD(const std::vector<Ref<Hole>>& currentHoles);
  void Dispose() override {}

private:
  bool IsWanted() const;
  Ptr<LevelsService> m_levelsService;
  Ptr<GameplayBendyWorldConfig> m_gameplayBendyWorldConfig;
  bool m_enableBendyWorld = false;
  Ref<WorldBendCulling> m_worldBendCulling;
};

}  // namespace game

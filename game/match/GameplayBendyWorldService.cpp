/*
 * Switches the bending of the world on or off for a match and fits the camera's culling and the
 * signs above the holes to it. Initialize has to run before SetupHolesHUD, which does nothing
 * unless the bend is on and the culling component exists.
 */
#include "game/match/GameplayBendyWorldService.h"

#include "game/feel/CameraManager.h"
#include "game/feel/QualityProfile.h"
#include "game/feel/WorldBend.h"
#include "game/hole/Hole.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageData.h"
#include "game/player/GameData.h"

namespace game {

void GameplayBendyWorldConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(WorldSize))(NAMED(WorldHeight))(NAMED(MinLevelIndex))(NAMED(MaxLevelIndex));
  f(NAMED(CameraCullingExpandTop))(NAMED(CameraCullingExpandBottom))(NAMED(CameraCullingExpandSides));
}

// Both ends of the level range count: with the defaults 0 and 4, index 4 still bends and index 5
// does not. A level, stage or map that is missing means no bend.
bool GameplayBendyWorldService::IsWanted() const {
  const GameplayBendyWorldConfig& config = *m_gameplayBendyWorldConfig;
  if (!config.IsActive || !m_levelsService) return false;
  const Ref<LevelConfig> level = m_levelsService->CurrentLevel();
  const Ref<StageData> stage = m_levelsService->GetCurrentStage();
  if (!level || !stage || !stage->_mapParameters || stage->_mapParameters->MapId() != "City") return false;
  const int index = GameData::CurrentLevelIndex();
  return level->EndOfLevelType() != EndOfLevelType::InfiniteTower && index >= config.MinLevelIndex && index <= config.MaxLevelIndex;
}

void GameplayBendyWorldService::Initialize() {
  const GameplayBendyWorldConfig& config = *m_gameplayBendyWorldConfig;
  m_enableBendyWorld = IsWanted() && CameraManager::Instance();
  // Called with false as well, so that a match without the bend turns it off explicitly.
  ShaderSettingsUtils::EnableBendyWorld(m_enableBendyWorld, config.WorldSize, config.WorldHeight);
  if (!m_enableBendyWorld) return;
  // The values widen what the camera keeps, since bent objects are drawn away from their real
  // places.
  m_worldBendCulling = CameraManager::Instance()->MainCamera()->object->Add<WorldBendCulling>();
  m_worldBendCulling->ExpandTop = config.CameraCullingExpandTop;
  m_worldBendCulling->ExpandBottom = config.CameraCullingExpandBottom;
  m_worldBendCulling->ExpandSides = config.CameraCullingExpandSides;
}

void GameplayBendyWorldService::SetupHolesHUD(const std::vector<Ref<Hole>>& currentHoles) {
  if (!m_enableBendyWorld || !m_worldBendCulling) return;
  const GameplayBendyWorldConfig& config = *m_gameplayBendyWorldConfig;
  // Holes that are gone or have no anchor are passed over.
  for (const Ref<Hole>& hole : currentHoles)
    if (hole && hole->UIAnchorAboveHole())
      hole->UIAnchorAboveHole()->object->Add<WorldBendOffsetHUD>()->Initialize(m_worldBendCulling, m_worldBendCulling->transform,
                                                                               config.WorldSize, config.WorldHeight);
}

}  // namespace game

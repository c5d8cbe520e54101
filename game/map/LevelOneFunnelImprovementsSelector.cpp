/*
 * Fills a map with the spawn points and extra objects that the remote config asks for. Initialize
 * loads and instantiates the spawn points, has the map collect them, then adds extra falling
 * objects if they are wanted; OnDestroyed unloads the assets.
 */
#include "game/map/LevelOneFunnelImprovementsSelector.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/DifficultyConfigs.h"
#include "game/levels/LevelsService.h"
#include "game/map/Map.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AddressablesService.h"
#include "game/system/EngineEventsService.h"

namespace game {

static void Tell(const std::string& line) { LogChannels::Debug.LogTimedDebug("[FallingObjectsSelector] " + line); }

Task<bool> LevelOneFunnelImprovementsSelector::Place(AssetReference reference, Ref<Transform> parent) {
  const auto assets = ServiceLocator::Global()->Get<AddressablesService>();
  const Ref<SceneObject> original = co_await assets->LoadAssetAsync<SceneObject>(reference, Lifetime());
  // The component may have been destroyed during the load, and then nothing may be instantiated.
  if (!original || !IsAlive()) co_return false;
  Instantiate(original, {.parent = parent});
  co_return true;
}

Task<bool> LevelOneFunnelImprovementsSelector::Initialize() {
  Tell("starts");
  const auto config = ABTestLoader::GetRemoteConfig<EarlyGameImprovementsConfig>();
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  // Indices count from 0; without a LevelsService the level is taken for the first.
  const bool isFirstLevel = !levels || levels->CurrentLevelIndex() < 1;
  const bool isAlternative = config->FirstLevelAlternativeSpawnPoints && isFirstLevel;
  Tell(std::string("Spawn points: ") + (isAlternative ? "Alternative" : "Original"));
  if (!co_await Place(isAlternative ? m_alternativeSpawnPoints : m_originalSpawnPoints, m_spawnPointsParent)) co_return false;
  // The map has to collect its list again now that the points exist, and it finds only those below
  // its own object.
  m_map->RefreshSpawnPoints();
  // Having no extras to place is still success; false is kept for a placement that didn't happen.
  if (!config->FirstLevelAdditionalFallingObjects || !isFirstLevel) co_return true;
  co_return co_await Place(m_extraFallingObjects, m_fallingObjectsParent);
}

void LevelOneFunnelImprovementsSelector::OnDestroyed() {
  const auto events = ServiceLocator::FindGlobal<EngineEventsService>();
  const auto assets = ServiceLocator::FindGlobal<AddressablesService>();
  if (!assets || (events && events->IsQuitting)) return;
  for (const AssetReference& reference : {m_extraFallingObjects, m_originalSpawnPoints, m_alternativeSpawnPoints})
    assets->UnloadAsset(reference);
}

void LevelOneFunnelImprovementsSelector::Describe(Fields& f) {
  f(NAMED(m_map))(NAMED(m_fallingObjectsParent))(NAMED(m_spawnPointsParent))(NAMED(m_extraFallingObjects));
  f(NAMED(m_originalSpawnPoints))(NAMED(m_alternativeSpawnPoints));
}

}  // namespace game

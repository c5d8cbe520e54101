#include "game/app/PreloadAdditionalAssetsLoader.h"

#include <set>

#include "engine/base/Wait.h"
#include "engine/scene/ContentFile.h"
#include "game/app/ABTestLoader.h"
#include "game/app/AddressablesService.h"
#include "game/app/GameData.h"
#include "game/app/ShellConfigs.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParameters.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/publisher/AnalyticsController.h"
#include "game/ui/IUITransitionService.h"

namespace game {

static void Tell(const char* line) { LogChannels::Debug.LogTimedDebug(std::string("PreloadAdditionalAssetsLoader: ") + line); }

void PreloadAdditionalAssetsLoader::Setup() {
  Tell("Setup_0");
  const Ref<SceneObject> survivors = Assets::Load<SceneObject>("app/Survivors");
  for (const Ref<Transform>& survivor : survivors->transform->Children())
    Guard(survivor->object->name, [&] { Instantiate(survivor->object)->KeepAcrossLoads(); });
  Tell("Setup_1");
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Preload);
  Tell("Setup_2");
  Tell("Setup_3");
}

// A newcomer stands in the street without a menu, and so does everybody whose level wants it.
static bool BeginsWithMatch(StageProgressionLevelRegistryConfig& levels) {
  const bool isInstantPlay = levels.EnableInstantPlayOnStart && GameData::LevelsService()->InstantPlay();
  const bool isFirstGame = ABTestLoader::GetRemoteConfig<FTUEConfig>()->AutoStartInFirstGame && GameData::CurrentLevelIndex() == 0;
  const bool hasMap = MapManager::Instance()->PrepareMapForCurrentGameMode();
  return isInstantPlay || (isFirstGame && hasMap);
}

static void AddTemplates(const Json& json, std::set<std::string>& found) {
  if (!json.is_object()) return;
  for (const auto& [key, value] : json.items()) {
    if (key == "is" && value.is_string()) found.insert(value.get<std::string>());
    if (key.starts_with('/')) AddTemplates(value, found);
  }
}

// While the clouds close there is little to do: each frame reads another part of the town, so opening its scene takes less.
static Task<> ReadTownAhead() {
  std::set<std::string> maps, parts;
  AddTemplates(Content::ReadJson(MapManager::Instance()->CurrentMap->m_sceneAssetReference.SceneAddressableKey), maps);
  for (const std::string& map : maps) AddTemplates(Content::ReadJson(map), parts);
  for (const std::string& part : parts) {
    co_await NextFrame();
    Assets::Start(part).Complete();
  }
}

static Task<> CloseClouds(TransitionReason reason) {
  TaskSource<> closed;
  ServiceLocator::Global()->Get<IUITransitionService>()->Show([closed]() mutable { closed.Set(); }, reason);
  co_await closed;
}

Task<> PreloadAdditionalAssetsLoader::LoadScene() {
  Tell("LoadScene");
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  const Ptr<StageProgressionLevelRegistryConfig> levels = ABTestLoader::GetRemoteConfig<StageProgressionLevelRegistryConfig>();
  const bool beginsWithMatch = BeginsWithMatch(*levels);
  AnalyticsController::gameStartedAtHome = !beginsWithMatch;
  AnalyticsController::StartupFunnelStep();
  if (beginsWithMatch) {
    AnalyticsController::StartupFunnelStep();
    Start(ReadTownAhead());
    co_await CloseClouds(TransitionReason::GameStart);
    co_await services->Get<SimpleApplicationStateService>()->StartGameAfterTransition();
    co_return AnalyticsController::StartupFunnelStep();
  }
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Loading);
  levels->SetDisableInstantPlayOnStart();  // the first visit at home starts no match by itself
  AnalyticsController::StartupFunnelStep();
  co_await CloseClouds(TransitionReason::Home);
  co_await services->Get<SceneLoaderService>()->LoadHomeScene();
  AnalyticsController::StartupFunnelStep();
}

Task<> PreloadAdditionalAssetsLoader::LoadScene(std::string address) {
  MapManager& maps = *MapManager::Instance();
  const auto isAsked = [&](const Ref<MapParameters>& map) { return address == "scenes/" + map->MapId(); };
  const auto map = std::find_if(maps.Maps.begin(), maps.Maps.end(), isAsked);
  if (map != maps.Maps.end()) {  // a map is there to be played
    maps.SpecialMap = *map;
    co_await CloseClouds(TransitionReason::GameStart);
    co_return co_await ServiceLocator::Global()->Get<SimpleApplicationStateService>()->StartGameAfterTransition();
  }
  const Ptr<AddressablesService> addressables = ServiceLocator::Global()->Get<AddressablesService>();
  co_await addressables->LoadSceneAsync(address);
  addressables->UnloadAsset(address);  // it can be opened anew
}

}  // namespace game

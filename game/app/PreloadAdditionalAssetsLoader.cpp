/*
 * Takes the start from a finished setup to the first playable scene. Setup copies the lasting
 * objects, then LoadScene decides between a match and home, closes the clouds, and only then opens
 * what was chosen. The variant with an address skips that decision and opens a given map or scene.
 * Failures aren't handled here: they reach whoever awaits the task.
 */
#include "game/app/PreloadAdditionalAssetsLoader.h"

#include <set>

#include "engine/base/Wait.h"
#include "engine/scene/ContentFile.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParameters.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/player/GameData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AddressablesService.h"
#include "game/system/ShellConfigs.h"
#include "game/ui/IUITransitionService.h"

namespace game {

static void Tell(const char* line) { LogChannels::Debug.LogTimedDebug(std::string("PreloadAdditionalAssetsLoader: ") + line); }

void PreloadAdditionalAssetsLoader::Setup() {
  Tell("Setup_0");
  const Ref<SceneObject> survivors = Assets::Load<SceneObject>("app/Survivors");
  // Each child is copied under a Guard of its own that carries its name, and is marked to outlive
  // scene changes.
  for (const Ref<Transform>& survivor : survivors->transform->Children())
    Guard(survivor->object->name, [&] { Instantiate(survivor->object)->KeepAcrossLoads(); });
  Tell("Setup_1");
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Preload);
  Tell("Setup_2");
  Tell("Setup_3");
}

// A newcomer stands in the street without a menu, and so does everybody whose level wants it.
static bool BeginsWithMatch(StageProgressionLevelRegistryConfig& levels) {
  // Instant play needs both the config's permission and the wish of the levels service.
  const bool isInstantPlay = levels.EnableInstantPlayOnStart && GameData::LevelsService()->InstantPlay();
  // Index 0 means that no level has been passed yet, and the config has to allow the automatic
  // start as well.
  const bool isFirstGame = ABTestLoader::GetRemoteConfig<FTUEConfig>()->AutoStartInFirstGame && GameData::CurrentLevelIndex() == 0;
  // Called on its own line and not inside the condition, where short-circuiting could skip it: it
  // also prepares the map, which ReadTownAhead looks for afterwards. A first game without a map
  // goes home, while instant play begins even so.
  const bool hasMap = MapManager::Instance()->PrepareMapForCurrentGameMode();
  return isInstantPlay || (isFirstGame && hasMap);
}

// Walks through arrays and objects to any depth and collects string values, not keys, that begin
// with the folder. The set keeps a thing that is used many times from being read more than once.
static void AddThings(const Json& json, const std::string& folder, std::set<std::string>& found) {
  if (json.is_structured())
    for (const Json& part : json) AddThings(part, folder, found);
  else if (json.is_string() && json.get_ref<const std::string&>().starts_with(folder))
    found.insert(json.get<std::string>());
}

// While the clouds close there is little to do: each frame reads some of what stands in the town, so opening its scene takes less.
static Task<> ReadTownAhead() {
  constexpr int EachFrame = 3;
  const Ref<MapParameters> town = MapManager::Instance()->CurrentMap;
  if (!town) co_return;  // it is chosen later
  const Json scene = Content::ReadJson(town->m_sceneAssetReference.SceneAddressableKey);
  // Either part may be absent from the scene; the result is then an empty name instead of an
  // exception.
  const std::string map = scene.value("/Map", Json::object()).value("is", "");  // "city/Map"
  std::set<std::string> things;
  // The folder is cut after the first slash: "city/Map" gives "city/", so "city/House" is
  // collected and "props/Tree" is not. Both the scene and its map are searched.
  for (const Json& json : {scene, Content::ReadJson(map)}) AddThings(json, map.substr(0, map.find('/') + 1), things);
  things.erase(map);  // takes longer than a frame
  int read = 0;
  for (const std::string& thing : things) {
    // Waits before the first thing and then after every third: seven things are spread over three
    // frames as 3, 3 and 1.
    if (read++ % EachFrame == 0) co_await NextFrame();
    Assets::Start(thing).Complete();
  }
}

// Turns the callback of Show into something that can be awaited. The callback holds its own copy
// of the source, so both copies have to stand for the same completion. The clouds are still closed
// when this returns.
static Task<> CloseClouds(TransitionReason reason) {
  TaskSource<> closed;
  ServiceLocator::Global()->Get<IUITransitionService>()->Show([closed]() mutable { closed.Set(); }, reason);
  co_await closed;
}

Task<> PreloadAdditionalAssetsLoader::LoadScene() {
  Tell("LoadScene");
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  const Ptr<StageProgressionLevelRegistryConfig> levels = ABTestLoader::GetRemoteConfig<StageProgressionLevelRegistryConfig>();
  // Decided before the clouds close, so that the right reason can be given to them and the town
  // can be read meanwhile.
  const bool beginsWithMatch = BeginsWithMatch(*levels);
  AnalyticsController::gameStartedAtHome = !beginsWithMatch;
  // Both ways through this method take three funnel steps, this one included. A step added to one
  // of them would put the counts of matches and home out of line.
  AnalyticsController::StartupFunnelStep();
  if (beginsWithMatch) {
    AnalyticsController::StartupFunnelStep();
    // Started but not awaited: it runs beside the closing clouds, and the match doesn't wait for
    // it to finish.
    Start(ReadTownAhead());
    co_await CloseClouds(TransitionReason::GameStart);
    co_await services->Get<SimpleApplicationStateService>()->StartGameAfterTransition();
    co_return AnalyticsController::StartupFunnelStep();
  }
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Loading);
  // Set after BeginsWithMatch has been asked, so it can't change the decision for this start.
  levels->DisableInstantPlayOnStart = true;  // the first visit at home starts no match by itself
  AnalyticsController::StartupFunnelStep();
  co_await CloseClouds(TransitionReason::Home);
  co_await services->Get<SceneLoaderService>()->LoadHomeScene();
  AnalyticsController::StartupFunnelStep();
}

// An address of the form "scenes/" plus a map's id starts a match on that map; any other is opened
// as a plain scene, without clouds.
Task<> PreloadAdditionalAssetsLoader::LoadScene(std::string address) {
  MapManager& maps = *MapManager::Instance();
  const auto isAsked = [&](const Ref<MapParameters>& map) { return address == "scenes/" + map->MapId(); };
  const auto map = std::find_if(maps.Maps.begin(), maps.Maps.end(), isAsked);
  if (map != maps.Maps.end()) {  // a map is there to be played
    // Has to be set before the match is started below, which is given no map as an argument.
    maps.SpecialMap = *map;
    co_await CloseClouds(TransitionReason::GameStart);
    co_return co_await ServiceLocator::Global()->Get<SimpleApplicationStateService>()->StartGameAfterTransition();
  }
  const Ptr<AddressablesService> addressables = ServiceLocator::Global()->Get<AddressablesService>();
  co_await addressables->LoadSceneAsync(address);
  addressables->UnloadAsset(address);  // it can be opened anew
}

}  // namespace game

/*
 * Measures how long scenes take from request to arrival and reports it as "scene_loaded". A
 * request notes the real time under the scene's name or number, and the arrival looks it up, sends
 * the difference and forgets it. CheckSceneLoad adds a name to wait for and listens to opened
 * scenes until none is left.
 */
#include "game/publisher/SceneLoaderAnalytics.h"

#include <map>

#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

static std::map<std::string, double>& RequestTimes() {  // by the scene's name or number
  static auto& s_times = *new PerRun<std::map<std::string, double>>;
  return *s_times;
}

// A request at 100.0 and an arrival at 102.5 report 2.5. As the entry is erased, a second arrival
// without a new request sends nothing.
static bool Send(const std::string& request, const std::string& scene) {  // false: nobody asked for it
  const auto found = RequestTimes().find(request);
  if (found == RequestTimes().end()) return false;
  Brindle::TrackCustomEvent("scene_loaded", {{"scene", scene}, {"time", float(Time::Real() - found->second)}}, "",
                            {Brindle::AnalyticsProvider::QuenzoAnalytics, Brindle::AnalyticsProvider::GameAnalytics});
  RequestTimes().erase(found);
  return true;
}

void SceneLoaderAnalytics::SceneLoadRequest(const std::string& sceneName) {
  // A repeated request overwrites the time, so the measurement starts from the last one.
  if (!sceneName.empty()) RequestTimes()[sceneName] = Time::Real();
}
void SceneLoaderAnalytics::OnSceneLoaded(const Scene& scene) {
  // Requests may have been made by number, so that is tried second; the event carries the name
  // either way.
  if (!Send(scene.name, scene.name)) Send(std::to_string(scene.index), scene.name);
}
void SceneLoaderAnalytics::OnSceneLoaded(const std::string& sceneName) { Send(sceneName, sceneName); }

void SceneLoaderAnalytics::CheckSceneLoad(const std::string& sceneName) {
  _sceneLoading.push_back(sceneName);
  // Subscribes for the first waiting name only, otherwise one opened scene would be handled
  // several times.
  if (_sceneLoading.size() == 1) Scenes::opened.Add(this, [this](Ref<Scene> scene, OpenMode) { SceneLoaded(scene); });
}

void SceneLoaderAnalytics::SceneLoaded(Ref<Scene> scene) {
  for (const std::string& name : {scene->name, std::to_string(scene->index)}) {
    const auto found = std::find(_sceneLoading.begin(), _sceneLoading.end(), name);
    if (found == _sceneLoading.end()) continue;
    _sceneLoading.erase(found);
    OnSceneLoaded(name);
    // One opening settles one entry, so a name that was added twice waits for two openings.
    break;
  }
  // Unsubscribing at empty matches the subscription at size 1, so the next CheckSceneLoad can
  // listen again.
  if (_sceneLoading.empty()) Scenes::opened.RemoveAll(this);
}

}  // namespace game

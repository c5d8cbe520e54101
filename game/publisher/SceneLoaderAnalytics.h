#pragma once
#include "engine/scene/Scene.h"
#include "game/core/Singleton.h"

namespace game {

// Reports how long scenes take to load. Whoever loads one says so; a marker in the scene tells the end.
class SceneLoaderAnalytics : public SingletonMBDestroyable<SceneLoaderAnalytics> {
public:
  static void SceneLoadRequest(const std::string& sceneName);  // or the scene's number
  static void OnSceneLoaded(const Scene&);
  static void OnSceneLoaded(const std::string& sceneName);
  void CheckSceneLoad(const std::string& sceneName);  // for scenes without a marker

private:
  void SceneLoaded(Ref<Scene>);
  std::vector<std::string> _sceneLoading;
};

class SceneLoadMarker : public Component {
  void OnCreated() override { SceneLoaderAnalytics::OnSceneLoaded(*object->InScene()); }
};

}  // namespace game

#pragma once
#include "engine/render/Camera.h"
#include "game/core/IService.h"
#include "game/core/OrderedSet.h"

namespace game {

// Takes part in the turns of its scene's cameras. Where nobody keeps them, it does nothing.
class SceneCamera : public Component {
public:
  bool IsFallbackCamera = false;  // takes over when no other one is on
  Ref<engine::Camera> Camera();
  void Describe(Fields&) override;

private:
  Ref<engine::Camera> m_camera;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDisabled() override;
  void OnDestroyed() override;
};

// Keeps one camera of the home's scene on.
class SceneCamerasService : public Object, public virtual IService {
public:
  SceneCamerasService();  // with all that are there already
  void Dispose() override;
  Ref<SceneCamera> FallbackCamera, ActiveCamera;  // to be read
  void RegisterCamera(Ref<SceneCamera>);
  void UnregisterCamera(Ref<SceneCamera>);
  void SetActiveCamera(Ref<Camera>);  // all others go off
  void SetActiveCamera(Ref<Camera> camera, bool enable) { enable ? SetActiveCamera(camera) : DisableCamera(camera); }
  void DisableCamera(Ref<Camera>);  // of the active one another takes over

private:
  Ref<SceneCamera> GetSceneCameraAndRegisterIfNeeded(Ref<Camera>);
  void DEBUG_UpdateCameraNames();  // "+ " is on, "- " is off
  OrderedSet<Ref<SceneCamera>> m_sceneCameras;
};

}  // namespace game

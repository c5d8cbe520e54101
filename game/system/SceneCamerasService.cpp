/*
 * Switches a scene's cameras so that one is on, and finds a successor when that one goes off. Each
 * SceneCamera looks up the scene's service in its hooks and reports its start, enabling, disabling
 * and end. The service keeps the reported cameras in an ordered set, with ActiveCamera and
 * FallbackCamera pointing at two of them or at none. Calls that bring a plain Camera first pass
 * through GetSceneCameraAndRegisterIfNeeded, so a camera without a SceneCamera component gets one.
 */
#include "game/system/SceneCamerasService.h"

#include "game/core/SceneObjectExtensions.h"
#include "game/core/ServiceLocator.h"

namespace game {

// ---- A camera tells what becomes of it

static Ptr<SceneCamerasService> FindService() {
  Ptr<SceneCamerasService> service;
  ServiceLocator::TryGetSceneService(service);
  return service;
}

void SceneCamera::Describe(Fields& fields) { fields(NAMED(IsFallbackCamera)); }

Ref<engine::Camera> SceneCamera::Camera() {  // looked up when it is asked for: on an inactive object no hook has run
  if (!m_camera) m_camera = Get<engine::Camera>();
  return m_camera;
}

void SceneCamera::OnStarted() {
  if (const auto service = FindService()) service->RegisterCamera(this);
}
void SceneCamera::OnEnabled() {
  if (const auto service = FindService()) service->SetActiveCamera(Camera());
}
void SceneCamera::OnDisabled() {
  if (const auto service = FindService()) service->DisableCamera(Camera());
}
void SceneCamera::OnDestroyed() {
  if (const auto service = FindService()) service->UnregisterCamera(this);
}

// ---- The service

SceneCamerasService::SceneCamerasService() {
  // Cameras that are on already go through SetActiveCamera here, so of several the last one
  // registered stays on.
  for (const Ref<SceneCamera>& camera : FindAll<SceneCamera>(true)) RegisterCamera(camera);
}

void SceneCamerasService::Dispose() {
  m_sceneCameras = {};
  FallbackCamera = nullptr;
}

void SceneCamerasService::RegisterCamera(Ref<SceneCamera> sceneCamera) {
  // The camera joins the set before anything else happens: SetActiveCamera below registers it
  // again, and that second call must end here or the two would call each other forever.
  if (!m_sceneCameras.Add(sceneCamera)) return;
  if (sceneCamera->IsFallbackCamera && FallbackCamera) {
    Log::Write(LogType::Warning, "[SceneCamerasService] There's already a fallback camera registered (" + FallbackCamera->object->name +
                                     "). The new one (" + sceneCamera->object->name + ") will be ignored as fallback.");
  } else if (sceneCamera->IsFallbackCamera) {
    FallbackCamera = sceneCamera;
  }
  if (sceneCamera->Camera()->IsActiveAndEnabled()) SetActiveCamera(sceneCamera->Camera());
  DEBUG_UpdateCameraNames();
}

void SceneCamerasService::UnregisterCamera(Ref<SceneCamera> sceneCamera) {
  if (!m_sceneCameras.Contains(sceneCamera)) return;
  if (FallbackCamera == sceneCamera) FallbackCamera = nullptr;  // it can't take over for itself
  // This has to come before the removal, since DisableCamera registers any camera that it doesn't
  // find in the set.
  if (ActiveCamera == sceneCamera) DisableCamera(sceneCamera->Camera());
  m_sceneCameras.Remove(sceneCamera);
  DEBUG_UpdateCameraNames();
}

Ref<SceneCamera> SceneCamerasService::GetSceneCameraAndRegisterIfNeeded(Ref<Camera> camera) {
  const Ref<SceneCamera> sceneCamera = ComponentExtensions::GetOrAddComponent<SceneCamera>(*camera);
  RegisterCamera(sceneCamera);
  return sceneCamera;
}

void SceneCamerasService::SetActiveCamera(Ref<Camera> camera) {
  const Ref<SceneCamera> target = GetSceneCameraAndRegisterIfNeeded(camera);
  // One pass switches the target on and the rest off, so no separate step for the previous camera
  // is needed.
  for (const Ref<SceneCamera>& other : m_sceneCameras) other->Camera()->SetEnabled(other == target);
  ActiveCamera = target;
  DEBUG_UpdateCameraNames();
}

void SceneCamerasService::DisableCamera(Ref<Camera> camera) {
  // An unknown camera that is on becomes the active one through this registration, so the handover
  // below runs for it too.
  const Ref<SceneCamera> target = GetSceneCameraAndRegisterIfNeeded(camera);
  camera->SetEnabled(false);
  if (target == ActiveCamera) {
    ActiveCamera = nullptr;
    // The first enabled camera in the set's order takes over; the test of ActiveCamera keeps later
    // ones from replacing it.
    for (const Ref<SceneCamera>& other : m_sceneCameras)
      if (!ActiveCamera && other->Camera()->IsEnabled()) ActiveCamera = other;
  }
  // This can choose the very camera just switched off: a registered fallback comes on again when
  // no other is enabled.
  if (!ActiveCamera && FallbackCamera) SetActiveCamera(FallbackCamera->Camera());
  DEBUG_UpdateCameraNames();
}

void SceneCamerasService::DEBUG_UpdateCameraNames() {
  for (const Ref<SceneCamera>& sceneCamera : m_sceneCameras) {
    std::string& name = sceneCamera->object->name;
    // The old mark goes first, so repeated calls don't pile marks up: "+ Main" becomes "Main" and
    // then "- Main".
    if (name.starts_with("+ ") || name.starts_with("- ")) name.erase(0, 2);
    name.insert(0, sceneCamera->Camera()->IsEnabled() ? "+ " : "- ");
  }
}

}  // namespace game

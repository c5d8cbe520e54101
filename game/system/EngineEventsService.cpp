/*
 * Passes frames and application events on to services that aren't components. The constructor
 * makes a scene object that survives scene loads, whose component calls NotifyUpdate each frame,
 * and subscribes to the application's events. Dispose undoes both.
 */
#include "game/system/EngineEventsService.h"

#include "engine/base/Time.h"
#include "engine/device/Application.h"

namespace game {

EngineEventsService::EngineEventsService() {
  const Ref<SceneObject> object = SceneObject::Make("Component");
  object->KeepAcrossLoads();
  m_component = object->Add<Component>();
  m_component->Init(this);
  Application::focusChanged.Add(this, [this](bool hasFocus) { OnApplicationFocus.Raise(hasFocus); });
  Application::pauseChanged.Add(this, [this](bool paused) { OnApplicationPause.Raise(paused); });
  Application::quitting.Add(this, &EngineEventsService::NotifyOnApplicationQuit);
}

void EngineEventsService::Dispose() {
  // While quitting, the scene object is left alone and only the reference is dropped.
  if (!IsQuitting && m_component) Destroy(m_component->object);
  m_component = nullptr;
  Application::focusChanged.RemoveAll(this);
  Application::pauseChanged.RemoveAll(this);
  Application::quitting.RemoveAll(this);
}

void EngineEventsService::NotifyUpdate() {
  OnUpdate.Raise();
  // The test comes before the addition, so time that reaches 2 seconds in one frame raises the
  // event in the next.
  if (m_elapsedTime >= TimedUpdateFrequency) {
    m_elapsedTime = 0;
    OnTimedUpdate.Raise();
  }
  m_elapsedTime += Time::delta;
}

void EngineEventsService::NotifyOnApplicationQuit() {
  IsQuitting = true;
  OnApplicationQuit.Raise();
}

}  // namespace game

#pragma once
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"

namespace game {

// Lets plain services follow the frames and the application's life.
class EngineEventsService : public Object, public virtual IService {
public:
  static constexpr float TimedUpdateFrequency = 2;  // seconds of game time, and up to a frame more
  EngineEventsService();
  void Dispose() override;
  Event<> OnUpdate, OnTimedUpdate, OnApplicationQuit;
  Event<bool> OnApplicationPause, OnApplicationFocus;
  bool IsQuitting = false;  // already when OnApplicationQuit is raised
  void NotifyUpdate();

  class Component;

private:
  void NotifyOnApplicationQuit();
  float m_elapsedTime = 0;
  Ref<Component> m_component;
};

class EngineEventsService::Component : public engine::Component {
public:
  void Init(Ref<EngineEventsService> service) { m_service = std::move(service); }

private:
  void OnFrame() override {
    if (m_service) m_service->NotifyUpdate();
  }
  Ref<EngineEventsService> m_service;
};

}  // namespace game

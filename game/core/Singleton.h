#pragma once
#include "engine/base/Log.h"
#include "engine/device/Application.h"
#include "engine/scene/PerRun.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// A component that is reachable from anywhere as T::Instance(). Scenes hold it; it is never made by the access.
template <class T> class AbstractSingletonMB : public Component {
public:
  static Ref<T> Instance();

protected:
  void OnCreated() override;
  void OnDestroyed() override {
    if (!s_state->isQuitting) OnDestroyNotQuitting();
  }
  virtual void OnSetupInstance() = 0;     // once, when it becomes the instance
  virtual void OnInitialize() {}          // part of that
  virtual void OnDestroyNotQuitting() {}  // also for a second one, which never became the instance
  virtual void OnApplicationQuitting() {}

private:
  struct State {
    Ref<T> instance;
    bool isQuitting = false;
  };
  static inline PerRun<State> s_state;
  static void Warn(const std::string& text) { Log::Write(LogType::Warning, text); }
  void OnQuit() {
    s_state->isQuitting = true;
    OnApplicationQuitting();
  }
};

template <class T> class SingletonMB : public AbstractSingletonMB<T> {};

template <class T> class SingletonMBDestroyable : public SingletonMB<T> {  // dies with its scene
protected:
  void OnSetupInstance() override { this->OnInitialize(); }
};

template <class T> class SingletonMBNotDestroyable : public SingletonMB<T> {  // outlives it
protected:
  void OnSetupInstance() override {
    this->object->KeepAcrossLoads();
    this->OnInitialize();
  }
};

template <class T> Ref<T> AbstractSingletonMB<T>::Instance() {
  if (s_state->instance || s_state->isQuitting) return s_state->instance;
  s_state->instance = FindFirst<T>();
  if (s_state->instance)
    static_cast<AbstractSingletonMB&>(*s_state->instance).OnSetupInstance();
  else
    Warn("There is no Singleton of type " + TypeOf<T>().name + " in the scene");
  return s_state->instance;
}

template <class T> void AbstractSingletonMB<T>::OnCreated() {
  const Ref<T> self = static_cast<T*>(this);
  if (s_state->instance && s_state->instance != self) {
    Warn("There is already a singleton instance of this type " + TypeOf<T>().name + ". Destroying this one " + object->name + ".");
    return Destroy(object);
  }
  Application::quitting.Add(this, &AbstractSingletonMB::OnQuit);
  if (s_state->instance) return;  // set up by an earlier access
  s_state->instance = self;
  OnSetupInstance();
}

}  // namespace game

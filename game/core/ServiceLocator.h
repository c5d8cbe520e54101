#pragma once
#include <string>

#include "game/core/ServiceManager.h"

namespace engine {
class Scene;
}

namespace game {

// A container of services: one for the whole run, and one for each scene that has services of its own.
class ServiceLocator : public Object {
public:
  static Ref<ServiceLocator> Global();                                      // none: there is none, or it is disposed
  template <class T> static Ptr<T> FindGlobal();                            // in there; a missing one is silent
  static Ref<ServiceLocator> GenerateContainer(const IServicesInstaller&);  // the one that this installer fills
  static Ref<ServiceLocator> GetSceneContainer(const std::string& sceneName);
  template <class T> static bool TryGetSceneService(Ptr<T>& service);  // in any scene's container
  template <class T> static Ptr<T> GetSceneService();                  // the same; a missing one is reported
  static bool& LogErrorEnabled();                                      // first decided by the log's filter

  template <class T> Ptr<T> Register(Ptr<T> service) { return services.Register(service); }
  template <class T> Ptr<T> Unregister(bool dispose) { return services.Unregister(ServiceType<T>(), dispose).template As<T>(); }
  template <class T> bool IsRegistered() const { return services.IsRegistered<T>(); }
  template <class T> Ptr<T> Get() const;  // a missing one is reported
  template <class T> bool TryGet(Ptr<T>& service) const { return services.TryGet(service); }
  void DisposeContainer();

  bool Disposed = false;  // never used again
  ServiceManager services;

private:
  static Ptr<IService> FindInScenes(const Type&);
  static void ReportMissing(const Type&, bool isGlobal);
  static std::string Hint(const Type&, bool isGlobal);
  static void OnSceneUnloaded(Ref<Scene>);
};

template <class T> Ptr<T> ServiceLocator::FindGlobal() {
  Ptr<T> service;
  if (const Ref<ServiceLocator> global = Global()) global->TryGet(service);
  return service;
}

template <class T> bool ServiceLocator::TryGetSceneService(Ptr<T>& service) {
  return bool(service = FindInScenes(ServiceType<T>()).template As<T>());
}

template <class T> Ptr<T> ServiceLocator::GetSceneService() {
  Ptr<T> service;
  if (!TryGetSceneService(service)) ReportMissing(ServiceType<T>(), false);
  return service;
}

template <class T> Ptr<T> ServiceLocator::Get() const {
  Ptr<T> service;
  if (!TryGet(service)) ReportMissing(ServiceType<T>(), Global().Get() == this);
  return service;
}

}  // namespace game

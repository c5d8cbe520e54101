#pragma once
#include "engine/scene/Asset.h"
#include "game/core/ServiceLocator.h"
#include "game/system/ABTestLoader.h"

namespace game {

// Fills a container from a list of rows. The order of the rows is that in which the services are made, and disposed backwards.
// A row that fails is told, and the next one comes; whoever needed it gets none.
class ServicesInstaller : public Component, public virtual IServicesInstaller {
protected:
  // Makes a service of these and registers it: Add<TimeService, ITimeService>(...) under its interface.
  template <class T, class As = T, class... A> Ptr<As> Add(A&&... arguments);
  template <class T> void AddMade(Ptr<T> service) {
    Guard(Name<T>(), [&] { m_services->Register(service); });
  }
  template <class T> Ptr<T> Get() const;                             // of a row above, or a global one; none: it isn't there
  template <class T> Ref<T> Load(const std::string& address) const;  // settings; none: they can't be read, which is told
  template <class T> Ptr<T> Config() const { return ABTestLoader::GetRemoteConfig<T>(); }
  template <class T> std::vector<Ptr<T>> Configs() const { return ABTestLoader::GetRemoteMultiInstanceConfig<T>(); }
  Ref<ServiceLocator> m_services;

private:
  template <class T> static std::string Name() { return "the service " + NameInCode(engine::detail::TypeText<T>()); }
};

template <class T, class As, class... A> Ptr<As> ServicesInstaller::Add(A&&... arguments) {
  Ptr<As> service;
  Guard(Name<T>(), [&] { service = m_services->Register<As>(Make<T>(std::forward<A>(arguments)...)); });
  return service;
}

template <class T> Ptr<T> ServicesInstaller::Get() const {
  Ptr<T> service;
  if (!m_services->TryGet(service) && ServiceLocator::Global()) ServiceLocator::Global()->TryGet(service);
  return service;
}

template <class T> Ref<T> ServicesInstaller::Load(const std::string& address) const {
  Loading loading = Assets::Start(address);
  loading.Complete();
  return loading.Result<Object>().template As<T>();
}

}  // namespace game

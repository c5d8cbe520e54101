#pragma once
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Type.h"
#include "game/core/IService.h"

namespace game {

std::string NameInCode(const char* typeText);
const Type* AddServiceType(const std::type_info&, const char* typeText);

// A service may be asked for before its room is there or lists it: then its name in the code does.
template <class T> const Type& ServiceType() {
  if (!engine::detail::s_type<T>) engine::detail::s_type<T> = AddServiceType(typeid(T), engine::detail::TypeText<T>());
  return *engine::detail::s_type<T>;
}

// The table behind one container: a service for each type.
class ServiceManager {
public:
  ~ServiceManager() { Clear(); }
  Ptr<IService> Register(const Type& type, Ptr<IService> service, bool fits = false);  // what is registered under that type afterwards
  template <class T> Ptr<T> Register(Ptr<T> service) { return Register(ServiceType<T>(), service, bool(service)).template As<T>(); }
  Ptr<IService> Unregister(const Type& type, bool dispose);
  Ptr<IService> Find(const Type& type) const;  // none: it isn't registered
  template <class T> Ptr<T> Get() const;       // the same, with an error line
  template <class T> bool TryGet(Ptr<T>& service) const { return bool(service = Find(ServiceType<T>()).template As<T>()); }
  bool IsRegistered(const Type& type) const { return m_servicesByType.Contains(&type); }
  template <class T> bool IsRegistered() const { return IsRegistered(ServiceType<T>()); }
  std::vector<Ptr<IService>> RegisteredServices() const;
  void Clear();  // disposes all, the newest first
  void Dispose() { Clear(); }

private:
  void ReportMissing(const Type&) const;
  OrderedMap<const Type*, Ptr<IService>> m_servicesByType;
  std::vector<Ptr<IService>> m_servicesByRegisterOrder;  // once for each type that it is registered under
};

template <class T> Ptr<T> ServiceManager::Get() const {
  Ptr<T> service;
  if (!TryGet(service)) ReportMissing(ServiceType<T>());
  return service;
}

}  // namespace game

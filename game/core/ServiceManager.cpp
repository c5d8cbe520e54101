#include "game/core/ServiceManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/TypeText.h"
#include "engine/scene/TypeList.h"

namespace game {

std::string NameInCode(const char* typeText) {  // "… [T = game::Clock]": game.Clock
  std::string name = engine::detail::ReadTypeText(typeText);
  for (size_t colons; (colons = name.find("::")) != name.npos;) name.replace(colons, 2, ".");
  return name;
}

const Type* AddServiceType(const std::type_info& id, const char* typeText) {
  return engine::detail::AddType(NameInCode(typeText), 0, {&id});
}

Ptr<IService> ServiceManager::Register(const Type& type, Ptr<IService> service, bool fits) {
  if (IsRegistered(type)) {
    Log::Write(LogType::Error, Format("Service of type {0} already registered. Returning current one.", type.name));
    return Find(type);
  }
  const Type* ownType = service ? FindType(*service.Base()) : nullptr;
  if (!fits && (!ownType || !ownType->Is(type))) {
    Log::Write(LogType::Error, Format("Service of type {0} cannot be registered as type {1}, since conversion cannot be done. Skipping.",
                                      ownType ? ownType->name : "", type.name));
    return {};
  }
  Log::Write(LogType::Log, Format("Service of type {0} registered!", type.name));
  m_servicesByType[&type] = service;
  m_servicesByRegisterOrder.push_back(service);
  return service;
}

Ptr<IService> ServiceManager::Unregister(const Type& type, bool dispose) {
  const Ptr<IService> service = Find(type);
  if (!service) {
    Log::Write(LogType::Warning, Format("Service of type {0} is not registered and thus cannot be unregistered. Skipping.", type.name));
    return {};
  }
  if (dispose) service->Dispose();
  m_servicesByType.Remove(&type);
  const auto place = std::find(m_servicesByRegisterOrder.begin(), m_servicesByRegisterOrder.end(), service);
  if (place != m_servicesByRegisterOrder.end()) m_servicesByRegisterOrder.erase(place);
  return service;
}

Ptr<IService> ServiceManager::Find(const Type& type) const {
  const Ptr<IService>* service = m_servicesByType.Find(&type);
  return service ? *service : nullptr;
}

std::vector<Ptr<IService>> ServiceManager::RegisteredServices() const {
  std::vector<Ptr<IService>> services;
  for (auto [type, service] : m_servicesByType) services.push_back(service);
  return services;
}

void ServiceManager::Clear() {
  const std::vector<Ptr<IService>> services = m_servicesByRegisterOrder;
  for (size_t i = services.size(); i--;) Guard("a service's end", [&] { services[i]->Dispose(); });  // one that fails stops no other
  m_servicesByType.Clear();
  m_servicesByRegisterOrder.clear();
}

void ServiceManager::ReportMissing(const Type& type) const {
  Log::Write(LogType::Error, Format("Service of type {0} not registered. Returning null.", type.name));
}

}  // namespace game

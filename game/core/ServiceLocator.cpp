#include "game/core/ServiceLocator.h"

#include <optional>

#include "engine/Loop.h"
#include "engine/scene/PerRun.h"
#include "engine/scene/Scene.h"
#include "game/core/LogChannels.h"
#include "sdk/CrashReportCore.h"

namespace game {

struct Containers {
  Containers() { Loop::ending.Add(&Containers::End); }
  static void End();
  Ptr<ServiceLocator> global;
  OrderedMap<std::string, Ptr<ServiceLocator>> scenes;
  std::optional<bool> logErrorEnabled;
};

static Containers& All() {
  static auto& s_all = *new PerRun<Containers>;
  return *s_all;
}

void Containers::End() {
  for (auto [name, container] : All().scenes) container->DisposeContainer();
  if (ServiceLocator::Global()) All().global->DisposeContainer();  // the scenes' services use its
}

bool& ServiceLocator::LogErrorEnabled() {
  if (!All().logErrorEnabled) All().logErrorEnabled = Log::filter != LogType::Exception;
  return *All().logErrorEnabled;
}

Ref<ServiceLocator> ServiceLocator::Global() {
  const Ptr<ServiceLocator>& global = All().global;
  return global && !global->Disposed ? Ref<ServiceLocator>(global) : nullptr;
}

static Ref<ServiceLocator> GenerateFor(const std::string& scene) {
  const Ptr<ServiceLocator>* had = All().scenes.Find(scene);
  if (had && !(*had)->Disposed) return *had;
  LogChannels::Tech.LogDebug(had ? "[ServiceLocator] GenerateContainer: found disposed scene container for scene: " + scene +
                                       ", creating new one"
                                 : "[ServiceLocator] GenerateContainer: creating new scene container for scene: " + scene);
  return All().scenes[scene] = Make<ServiceLocator>();
}

Ref<ServiceLocator> ServiceLocator::GenerateContainer(const IServicesInstaller& installer) {
  if (installer.Scope() == ContainerScope::Scene) {
    const auto* ofScene = dynamic_cast<const ISceneServicesInstaller*>(&installer);
    return ofScene ? GenerateFor(ofScene->GetSceneName()) : nullptr;
  }
  if (installer.Scope() != ContainerScope::Global) return {};
  if (Global()) return Global();
  LogChannels::Tech.LogDebug(All().global ? "[ServiceLocator] GenerateContainer: found disposed global container, creating new one"
                                          : "[ServiceLocator] GenerateContainer: creating global container");
  All().global = Make<ServiceLocator>();
  Scenes::closed.Add(&OnSceneUnloaded);
  return All().global;
}

Ref<ServiceLocator> ServiceLocator::GetSceneContainer(const std::string& sceneName) {
  const Ptr<ServiceLocator>* container = All().scenes.Find(sceneName);
  return container ? Ref<ServiceLocator>(*container) : nullptr;
}

void ServiceLocator::DisposeContainer() {
  services.Clear();
  if (All().global.Get() == this) Scenes::closed.Remove(&OnSceneUnloaded);
  Disposed = true;
}

void ServiceLocator::OnSceneUnloaded(Ref<Scene> scene) {
  const Ref<ServiceLocator> container = GetSceneContainer(scene->name);
  if (!container) return;
  LogChannels::Tech.LogDebug("[ServiceLocator] OnSceneUnloaded: disposing scene container for scene: " + scene->name);
  container->DisposeContainer();
  All().scenes.Remove(scene->name);
}

Ptr<IService> ServiceLocator::FindInScenes(const Type& type) {
  for (auto [name, container] : All().scenes)
    if (const Ptr<IService> service = container->services.Find(type)) return service;
  return {};
}

void ServiceLocator::ReportMissing(const Type& type, bool isGlobal) {
  const std::string message = "ServiceLocator.Get: Service of type " + type.fullName + " not registered, returning null.";
  sdk::CrashReportCore::Log(message);
  if (LogErrorEnabled()) Log::Write(LogType::Error, message + Hint(type, isGlobal));
}

std::string ServiceLocator::Hint(const Type& type, bool isGlobal) {
  if (!isGlobal && Global() && Global()->services.IsRegistered(type))
    return " However service of this type was found in the global container.";
  for (auto [name, container] : All().scenes)
    if (container->services.IsRegistered(type))
      return " However service of this type was found in scene container for scene: " + name + ".";
  return "";
}

}  // namespace game

#pragma once
#include <string>

#include "engine/base/Object.h"

namespace game {
using namespace engine;

enum class ContainerScope { Global, Scene };

// A plain object that an installer makes and a container owns. Dispose releases its subscriptions, timers and waits; it may come twice.
struct IService {
  virtual ~IService() = default;
  virtual void Dispose() = 0;
};

struct IServicesInstaller {
  virtual ~IServicesInstaller() = default;
  virtual ContainerScope Scope() const = 0;
};

struct ISceneServicesInstaller : virtual IServicesInstaller {
  ContainerScope Scope() const override { return ContainerScope::Scene; }
  virtual std::string GetSceneName() const = 0;
};

}  // namespace game

#pragma once
#include "engine/scene/Scene.h"
#include "game/system/ServicesInstaller.h"

namespace game {

// The services of the home. It stands in the home's scene and goes with it.
class HomeServicesInstaller : public ServicesInstaller, public ISceneServicesInstaller {
public:
  ContainerScope Scope() const override { return ContainerScope::Scene; }
  std::string GetSceneName() const override { return object->InScene()->name; }
  void InstallServices();
};

}  // namespace game

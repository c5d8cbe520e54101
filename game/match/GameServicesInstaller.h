#pragma once
#include "game/system/ServicesInstaller.h"

namespace game {

// The services of one match. They are there before its scene opens, and go with it.
class GameServicesInstaller : public ServicesInstaller, public ISceneServicesInstaller {
public:
  ContainerScope Scope() const override { return ContainerScope::Scene; }
  std::string GetSceneName() const override { return m_sceneName; }
  void InstallServices(std::string sceneName);
  void OnDestroyed() override;

private:
  std::string m_sceneName;
};

}  // namespace game

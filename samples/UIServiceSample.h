#pragma once
#include "game/core/ServiceLocator.h"
#include "game/ui/UIService.h"

namespace samples {
using namespace engine;

// Three screens, a popup and a message, with the services that they need.
class UIServiceSample : public Component, public virtual game::IServicesInstaller {
public:
  static game::UIService& Instance();  // throws before it has started
  game::ContainerScope Scope() const override { return game::ContainerScope::Global; }
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void LogEvents();
  Ref<game::UIServiceSettings> m_settings;
  Ref<SceneObject> m_navigationBar;
  Ref<game::ServiceLocator> m_services, m_ownServices;
};

}  // namespace samples

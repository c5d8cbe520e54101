#pragma once
#include "game/ui/UIService.h"

namespace samples {
using namespace engine;

// Three screens, a popup and a message, with a screen service of their own.
class UIServiceSample : public Component {
public:
  static game::UIService& Instance();  // throws before it has started
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void LogEvents();
  Ref<game::UIServiceSettings> m_settings;
  Ref<SceneObject> m_navigationBar;
};

}  // namespace samples

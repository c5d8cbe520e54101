#pragma once
#include "engine/ui/Button.h"

namespace game {
using namespace engine;

struct IUIScreen;

// Closes the screen that it stands in.
class CloseScreenButton : public Button {
  void OnEnabled() override;
  void OnDisabled() override;
  void Close();
  Ref<IUIScreen> m_parentScreen;
};

}  // namespace game

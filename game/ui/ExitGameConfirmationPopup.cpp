#include "game/ui/ExitGameConfirmationPopup.h"

#include "engine/device/Application.h"
#include "game/core/ServiceLocator.h"
#include "game/ui/UIService.h"

namespace game {

void ExitGameConfirmationPopup::OnGetFocus() {
  m_confirmButton->clicked.Add(&Application::Quit);
  m_closeButton->clicked.Add(this, [this] { ServiceLocator::Global()->Get<UIService>()->CloseScreen(Ref<IUIScreen>(this)); });
}

void ExitGameConfirmationPopup::OnLoseFocus() {
  m_confirmButton->clicked.Clear();
  m_closeButton->clicked.Clear();
}

}  // namespace game

#include "game/ui/ExitGameConfirmationPopup.h"

#include "engine/device/Application.h"

namespace game {

void ExitGameConfirmationPopup::Describe(Fields& fields) {
  fields(NAMED(m_confirmButton))(NAMED(m_closeButton));
  UIPopup::Describe(fields);
}

void ExitGameConfirmationPopup::OnGetFocus() {
  m_confirmButton->clicked.Add(&Application::Quit);
  m_closeButton->clicked.Add(this, &ExitGameConfirmationPopup::Close);
}

void ExitGameConfirmationPopup::OnLoseFocus() {
  m_confirmButton->clicked.Clear();
  m_closeButton->clicked.Clear();
}

}  // namespace game

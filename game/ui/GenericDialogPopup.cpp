/*
 * Fills a dialog from its parameters and runs the callbacks of its buttons. OnConfigureWithParams
 * writes the texts and hides buttons without a config, while the click handlers exist only between
 * OnGetFocus and OnLoseFocus. A click goes through OnClick, which calls back first and closes
 * afterwards.
 */
#include "game/ui/GenericDialogPopup.h"

namespace game {

void GenericDialogPopup::ButtonUIReferences::Describe(Fields& fields) { fields(NAMED(Root))(NAMED(Button))(NAMED(Text)); }

void GenericDialogPopup::Describe(Fields& fields) {
  fields(NAMED(m_titleText))(NAMED(m_messageText))(NAMED(m_submitButton))(NAMED(m_cancelButton))(NAMED(m_closeButton));
  UIPopupOf::Describe(fields);
}

// Root and Text may be missing from a layout. Without a config the old label stays, as its root is
// switched off.
static void Show(const GenericDialogPopup::ButtonUIReferences& button, const std::optional<GenericDialogParams::ButtonConfig>& config) {
  if (button.Root) button.Root->SetActive(config.has_value());
  if (button.Text && config) button.Text->text = config->Text;
}

void GenericDialogPopup::OnConfigureWithParams() {
  const GenericDialogParams& params = ScreenParams();
  m_titleText->text = params.Title;
  m_messageText->text = params.Message;
  Show(m_submitButton, params.SubmitButtonConfig);
  Show(m_cancelButton, params.CancelButtonConfig);
  Show(m_closeButton, params.CloseButtonConfig);
}

void GenericDialogPopup::Listen(const ButtonUIReferences& button, Config GenericDialogParams::*config) {
  // Captures which config to read, not the config itself, so a click uses the parameters that are
  // present then, even if the dialog was configured again while it had the focus.
  if (button.Button) button.Button->clicked.Add(this, [this, config] { OnClick(ScreenParams().*config); });
}

void GenericDialogPopup::OnGetFocus() {
  Listen(m_submitButton, &GenericDialogParams::SubmitButtonConfig);
  Listen(m_cancelButton, &GenericDialogParams::CancelButtonConfig);
  Listen(m_closeButton, &GenericDialogParams::CloseButtonConfig);
}

void GenericDialogPopup::OnLoseFocus() {
  for (const ButtonUIReferences* button : {&m_submitButton, &m_cancelButton, &m_closeButton})
    if (button->Button) button->Button->clicked.RemoveAll(this);
}

void GenericDialogPopup::OnClick(const Config& config) {
  if (!config) return;
  const GenericDialogParams::ButtonConfig clicked = *config;  // the callback may show other ones
  if (clicked.Callback) clicked.Callback();
  // Decided by the copy, so new parameters set in the callback don't change whether this click
  // closes.
  if (clicked.CloseOnClick) Close();
}

}  // namespace game

/*
 * Declares a dialog that is described wholly by its parameters, with each optional button config
 * deciding whether that button is shown and what it does.
 */
#pragma once
#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/UIScreen.h"

namespace game {

struct GenericDialogParams : IUIScreenParams {
  struct ButtonConfig {
    std::string Text;
    // May stay empty for a button that only closes.
    std::function<void()> Callback = {};
    // When false, the dialog stays open after the callback, which then has to see to the closing
    // itself if it is wanted.
    bool CloseOnClick = true;
  };
  std::string Title, Message;
  std::optional<ButtonConfig> SubmitButtonConfig = {}, CancelButtonConfig = {}, CloseButtonConfig = {};
};

// A title, a message and up to three buttons.
class GenericDialogPopup : public UIPopupOf<GenericDialogParams> {
public:
  struct ButtonUIReferences {
    Ref<SceneObject> Root;
    // The engine:: is needed here, as a member named like its type would otherwise change the
    // meaning of that name within the struct.
    Ref<engine::Button> Button;
    Ref<engine::Text> Text;
    void Describe(Fields&);
  };
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  using Config = std::optional<GenericDialogParams::ButtonConfig>;
  void OnConfigureWithParams() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void Listen(const ButtonUIReferences&, Config GenericDialogParams::*config);
  void OnClick(const Config&);
  Ref<Text> m_titleText, m_messageText;
  ButtonUIReferences m_submitButton, m_cancelButton, m_closeButton;
};

}  // namespace game

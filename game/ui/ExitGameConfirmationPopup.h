/*
 * Declares the popup that confirms quitting; the back button closes it and so means staying in the
 * game.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "game/ui/UIScreen.h"

namespace game {

class GameSessionService;

class ExitGameConfirmationPopup : public UIPopup {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  Ref<Button> m_confirmButton, m_closeButton;
  Ref<LocalizedText> m_message;  // what leaving costs
  // Set only while this popup holds a pause, which tells OnLoseFocus whether there is one to lift.
  Ref<GameSessionService> m_pausedMatch;
};

}  // namespace game

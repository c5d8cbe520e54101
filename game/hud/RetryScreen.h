#pragma once
#include "engine/ui/Button.h"
#include "game/core/ResourceType.h"
#include "game/ui/UIScreen.h"

namespace game {

class PregameBoostersWidget;
class UIStateToggle;

struct RetryScreenParams : IUIScreenParams {
  std::function<void()> OnRetry, OnDecline;
};

// A lost level can be tried again at once.
class RetryScreen : public UIScreenOf<RetryScreenParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnRefresh() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnBackButton() override { OnDeclineButtonClick(); }
  void OnRetryButtonClick();
  void OnDeclineButtonClick();
  Ref<PregameBoostersWidget> m_boostersWidget;
  Ref<Button> m_retryButton, m_declineButton;
  Ref<UIStateToggle> m_uiState;   // what the loss has cost
  Ref<SceneObject> m_lostEscape;  // tells who was in one that he is out
};

}  // namespace game

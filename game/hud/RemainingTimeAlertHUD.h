#pragma once
#include "engine/ui/Text.h"
#include "game/hud/BaseGameHud.h"

namespace game {

// Pops up how much time remains, and shows the clock of fever time.
class RemainingTimeAlertHUD : public Component, public IHudElement {
public:
  void Show() override;  // it stays, unlike the remaining time
  void Hide() override { m_content->SetActive(false); }
  void ShowRemainingTime(int seconds);
  void HideWithAnimation();
  void UpdateFeverText(const std::string& text) { m_remainingTimeTextForFeverTimeTmp->text = text; }
  void UpdateFeverTextColor(Color color) { m_remainingTimeTextForFeverTimeTmp->color = color; }
  void ShowFeverTimeUI();
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void Tick();
  Ref<SceneObject> m_content;
  Ptr<GameSessionService> m_session;
  int m_ticks = 0;  // still to be heard, with the match's clock
  Ref<Text> m_remainingTimeTextTmp, m_remainingTimeTextForFeverTimeTmp, m_remainingLabelTextTmp;
};

}  // namespace game

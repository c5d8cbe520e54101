#pragma once
#include "engine/ui/Text.h"
#include "game/hud/BaseGameHud.h"

namespace game {

// Pops up how much time remains, and shows the clock of fever time.
class RemainingTimeAlertHUD : public Component, public IHudElement {
public:
  void Show() override { m_content->SetActive(true); }
  void Hide() override { m_content->SetActive(false); }
  void ShowRemainingTime(int seconds);
  void HideWithAnimation();
  void UpdateFeverText(const std::string& text) { m_remainingTimeTextForFeverTimeTmp->text = text; }
  void UpdateFeverTextColor(Color color) { m_remainingTimeTextForFeverTimeTmp->color = color; }
  void ShowFeverTimeUI();
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  Ref<SceneObject> m_content;
  Ref<Text> m_remainingTimeTextTmp, m_remainingTimeTextForFeverTimeTmp, m_remainingLabelTextTmp;
};

}  // namespace game

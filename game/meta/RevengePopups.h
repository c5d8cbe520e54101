#pragma once
#include "engine/motion/TweenAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "game/meta/RevengeData.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UIScreen.h"

namespace game {

class PlayerProfileView;
class RevengeService;
class UIStateToggle;

class LabelMapUserView : public UIComponent {  // marks a player who has attacked
public:
  void Setup(const std::string& playerId);
  void Describe(Fields&) override;

private:
  Ref<UIStateToggle> m_uiStates;
};

class SwitchOpponentButton : public UIComponent {
  void OnStarted() override;
};

class RevengeWidgetBase : public UIComponent {  // a row about one attacker
public:
  virtual void Initialize(RevengeAttackData&);
  void SetLastAttackTimeText(int64_t lastAttackSeconds);
  void Describe(Fields&) override;

private:
  Ref<PlayerProfileView> m_playerProfileView;
  Ref<Text> m_playerNameText;
  Ref<SceneObject> m_newLabel;
  Ref<LocalizedText> m_lastAttackTime;
  int m_lastAttackSecondsFields = 2;
  TimeFormattingUtils::Precision m_lastAttackSecondsPrecision = TimeFormattingUtils::Precision::Days;
  bool m_forcePrecission = false;
};

class RevengeAttackedWidget : public RevengeWidgetBase {
public:
  void Initialize(RevengeAttackData&) override;
  void Describe(Fields&) override;

private:
  Ref<LocalizedText> m_attacksAmountText;
};

class RevengeSwitchWidget : public RevengeWidgetBase {
public:
  static constexpr const char *STATE_NORMAL = "normal", *STATE_REVENGE = "revenge",
                              *REVENGE_TEXT = "TXT_REVENGE_SWITCH_POPUP_REVENGE_BUTTON",
                              *ATTACK_TEXT = "TXT_REVENGE_SWITCH_POPUP_ATTACK_BUTTON";
  Event<const PlayerProfile&> SelectRequestedEvent;
  const std::string& PlayerId() const { return m_profile.m_Name; }
  void Initialize(RevengeAttackData&) override;
  void Describe(Fields&) override;

private:
  void OnEnabled() override { m_selectButton->clicked.Add(this, &RevengeSwitchWidget::OnSelect); }
  void OnDisabled() override { m_selectButton->clicked.RemoveAll(this); }
  void OnSelect() { SelectRequestedEvent.Raise(m_profile); }
  Ref<Button> m_selectButton;
  Ref<UIStateToggle> m_states;
  Ref<LocalizedText> m_revengeButtonText;
  PlayerProfile m_profile;
};

class RevengeAttackedPopup : public UIPopup {  // who has been in the player's city
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  Ref<SceneObject> m_attackedWidgetPrefab;
  Ref<Transform> m_opponentsContent;
  Ref<RectTransform> m_window;
  float m_heightWithoutRows = 500;
};

struct RevengeSwitchOpponentPopupParams : IUIScreenParams {
  game::PlayerProfile PlayerProfile;  // the present opponent
  std::function<void(const game::PlayerProfile&)> SelectedAction;
};

class RevengeSwitchOpponentPopup : public UIPopupOf<RevengeSwitchOpponentPopupParams> {  // chooses another opponent
public:
  void Describe(Fields&) override;

private:
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  void DisplayAttackers(), ClearAttackers();
  void OnSelected(const PlayerProfile&);
  Ref<LocalizedText> m_opponentTitle;
  Ref<PlayerProfileView> m_opponentProfileView;
  Ref<LabelMapUserView> m_labelMapUserView;
  Ref<SceneObject> m_switchOpponentWidgetPrefab;
  Ref<Transform> m_opponentsContent;
  Ref<RectTransform> m_window;
  float m_heightWithoutRows = 500;
};

}  // namespace game

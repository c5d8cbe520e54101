#pragma once
#include "engine/render/Sprite.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "game/economy/Reward.h"
#include "game/hud/ActiveBoostersView.h"
#include "game/levels/LevelGoalData.h"
#include "game/ui/UIScreen.h"
#include "game/ui/UIStateToggle.h"

namespace game {

class CurrencyView;

// One goal as it is announced.
class PregameGoalView : public Component {
public:
  void Show(const ILevelGoalData&);
  void Describe(Fields&) override;

private:
  Ref<Image> m_icon;
  Ref<Text> m_amount, m_name;
};

// What stands over the street until the first touch: the goals, what they bring, and a hand that shows how to steer.
class StageProgressionPregameScreen : public UIScreen {
public:
  void Show();
  void ShowRewards(const std::vector<Ptr<IReward>>&);
  void Hide();
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override { Show(); }
  void OnClosePostAnimation() override { Hide(); }
  void ShowGoals(const std::vector<Ref<ILevelGoalData>>&);
  Ref<CanvasGroup> canvasGroup;
  std::vector<Ref<CurrencyView>> rewardViews;
  Ref<LocalizedText> m_levelText;
  Ref<UIStateToggle> m_difficulty;
  Ref<ActiveBoostersView> m_boosters;  // optional
  Ref<SceneObject> m_goals;            // their whole panel
  std::vector<Ref<PregameGoalView>> m_goalViews;
};

}  // namespace game

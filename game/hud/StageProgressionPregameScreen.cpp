#include "game/hud/StageProgressionPregameScreen.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Localization.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/economy/ResourceView.h"
#include "game/hud/LevelHUD.h"
#include "game/hud/MissionsHUD.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageProgression.h"

namespace game {

static std::string NameOf(const ILevelGoalData& goal) {
  std::string key(goal.Kind().name);
  if (const Ref<UniqueObjectItem> item = goal.UniqueObjectItem()) {  // "City-House": any house
    const std::string id = item->ToString();
    key = "TXT_OBJECT_" + ToUpper(id.substr(id.find('-') + 1));
  }
  const Phrase *one = goal.GoalTarget() == 1 ? Localization::Find(key + "_ONE") : nullptr, *phrase = one ? one : Localization::Find(key);
  return phrase ? phrase->text : "";
}

void PregameGoalView::Describe(Fields& f) { f(NAMED(m_icon))(NAMED(m_amount))(NAMED(m_name)); }

void PregameGoalView::Show(const ILevelGoalData& goal) {
  m_icon->sprite = goal.Icon();
  m_amount->text = Format(goal.Kind().amount, goal.GoalTarget());
  m_amount->object->SetActive(goal.Kind().HasTarget());
  m_name->text = NameOf(goal);
}

void StageProgressionPregameScreen::OnInitialize() { CanvasGroupExtensions::Fade(*canvasGroup, 0, {}, 0); }

void StageProgressionPregameScreen::Show() {
  CanvasGroupExtensions::Fade(*canvasGroup, 1);
  const Ref<LevelConfig> level = PlayedLevel();
  m_goals->SetActive(bool(level));
  ShowRewards(level ? level->Rewards() : std::vector<Ptr<IReward>>());
  if (level) ShowGoals(level->GetGoals());
  if (m_boosters) m_boosters->Refresh();
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  if (levels) m_levelText->Show("TXT_LEVEL_X", {Format("{0}", levels->CurrentLevelIndex() + 1)});
  m_difficulty->SetState(LevelHUD::GetStateForDifficulty(level ? level->LevelDifficulty() : LevelDifficulty::Normal));
}

void StageProgressionPregameScreen::ShowGoals(const std::vector<Ref<ILevelGoalData>>& all) {
  const std::vector<Ref<ILevelGoalData>> goals = MissionsHUD::SelectGoalsToDisplay(all);
  for (size_t i = 0; i < m_goalViews.size(); ++i) {
    m_goalViews[i]->object->SetActive(i < goals.size());
    if (i < goals.size()) m_goalViews[i]->Show(*goals[i]);
  }
}

void StageProgressionPregameScreen::ShowRewards(const std::vector<Ptr<IReward>>& rewards) {
  for (const Ref<CurrencyView>& view : rewardViews) view->object->SetActive(false);
  size_t next = 0;
  for (const Ptr<IReward>& reward : rewards) {
    const Ptr<RewardCurrency> currency = reward.As<RewardCurrency>();
    if (!currency || next >= rewardViews.size()) continue;
    rewardViews[next]->object->SetActive(true);
    rewardViews[next++]->Setup(currency->ResourceType(), currency->Amount());
  }
}

void StageProgressionPregameScreen::Hide() { CanvasGroupExtensions::Fade(*canvasGroup, 0); }

void StageProgressionPregameScreen::Describe(Fields& f) {
  UIScreen::Describe(f);
  f(NAMED(m_boosters))(NAMED(canvasGroup))(NAMED(rewardViews))(NAMED(m_levelText))(NAMED(m_difficulty))(NAMED(m_goals))(NAMED(m_goalViews));
}

}  // namespace game

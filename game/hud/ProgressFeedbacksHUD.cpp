#include "game/hud/ProgressFeedbacksHUD.h"

#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/HudConfigs.h"
#include "game/system/ABTestLoader.h"

namespace game {

void ProgressFeedbacksHUD::OnStarted() {
  ServiceLocator::TryGetSceneService(m_levelGoalService);
  m_signalService = ServiceLocator::FindGlobal<SignalService>();
  if (m_signalService) m_signalService->ObserveSignal<GoalUpdatedSignal>(this, &ProgressFeedbacksHUD::OnGoalUpdated);
  HideAllProgressTexts();
}

void ProgressFeedbacksHUD::OnDestroyed() {
  if (m_signalService) m_signalService->RemoveSignalObserver<GoalUpdatedSignal>(this, &ProgressFeedbacksHUD::OnGoalUpdated);
}

void ProgressFeedbacksHUD::OnGoalUpdated(const GoalUpdatedSignal& signal) {
  if (m_levelGoalService && signal.GoalHandler->GoalType() != LevelGoalType::None)
    ShowProgressText(m_levelGoalService->GetAverageGoalPercentage());
}

void ProgressFeedbacksHUD::ShowProgressText(float share) {
  if (!ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud) return;
  const ProgressFeedbackSet* reached = nullptr;
  for (const ProgressFeedbackSet& set : m_progressFeedbacksSet)
    if (set.Percent <= 100 * share) reached = &set;
  if (!reached || !reached->TextFeedback || !m_progressKeysShown.insert(reached->ProgressKey).second) return;
  HideAllProgressTexts();
  reached->TextFeedback->Show();
  reached->TextFeedback->Launch(reached->ProgressKey);
}

void ProgressFeedbacksHUD::HideAllProgressTexts() {
  for (const ProgressFeedbackSet& set : m_progressFeedbacksSet)
    if (set.TextFeedback) set.TextFeedback->Hide();
}

}  // namespace game

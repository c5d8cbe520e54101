#include "game/hud/ProgressFeedbacksHUD.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/MissionsHUD.h"
#include "game/system/ABTestLoader.h"

namespace game {

void ProgressFeedbacksHUD::OnStarted() {
  ServiceLocator::TryGetSceneService(m_levelGoalService);
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  m_signalService = ServiceLocator::FindGlobal<SignalService>();
  if (m_signalService) {
    m_signalService->ObserveSignal<GoalUpdatedSignal>(this, &ProgressFeedbacksHUD::OnGoalUpdated);
    m_signalService->ObserveSignal<FallenObjectEatenByHoleSignal>(this, &ProgressFeedbacksHUD::OnObjectEaten);
    m_signalService->ObserveSignal<AllGoalsFinishedSignal>(this, &ProgressFeedbacksHUD::OnAllGoalsFinished);
  }
  HideAllProgressTexts();
}

void ProgressFeedbacksHUD::OnDestroyed() {
  if (!m_signalService) return;
  m_signalService->RemoveSignalObserver<GoalUpdatedSignal>(this, &ProgressFeedbacksHUD::OnGoalUpdated);
  m_signalService->RemoveSignalObserver<FallenObjectEatenByHoleSignal>(this, &ProgressFeedbacksHUD::OnObjectEaten);
  m_signalService->RemoveSignalObserver<AllGoalsFinishedSignal>(this, &ProgressFeedbacksHUD::OnAllGoalsFinished);
}

void ProgressFeedbacksHUD::OnObjectEaten(const FallenObjectEatenByHoleSignal& signal) {
  if (signal.IsPlayer) Cheer();
}

void ProgressFeedbacksHUD::OnGoalUpdated(const GoalUpdatedSignal& signal) {
  if (signal.GoalHandler->GoalType() != LevelGoalType::None) Cheer();
}

// A match has begun well when the hole has grown: what the goals ask for may be too big for it until half of the time is over.
void ProgressFeedbacksHUD::Cheer() {
  const bool hasGrown = m_gameSessionService && m_gameSessionService->CurrentHole && m_gameSessionService->CurrentHole->Level > 1;
  if (!m_levelGoalService || !hasGrown) return;
  float share = 1;  // of the goal that lacks most: nobody is nearly there who has still to begin with one
  for (const Ptr<IGoalHandler>& goal : m_levelGoalService->GoalHandlers()) share = std::min(share, goal->NormalizedProgress());
  if (share < 1) Start(CheerWhenCounted(share));
}

Task<> ProgressFeedbacksHUD::CheerWhenCounted(float share) {
  constexpr float ThingsFly = 0.7f;  // to the goals
  if (!co_await Quietly(Delay(ThingsFly, Clock::Scaled, Lifetime())) && !m_areGoalsReached) ShowProgressText(share);
}

Task<> ProgressFeedbacksHUD::CheerWithLastTick() {
  m_areGoalsReached = true;
  const Ref<MissionsHUD> goals = HudElement<MissionsHUD>();
  if (!goals || !co_await Quietly(goals->WaitForTicks(Lifetime()))) ShowProgressText(1);
}

void ProgressFeedbacksHUD::ShowProgressText(float share) {
  if (!ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud) return;
  if (share < 1 && Get<CanvasGroup>()->alpha == 0) return;  // another notice stands here: the next bite brings it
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

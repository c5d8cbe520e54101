#include "game/hud/GoalReminderHUD.h"

#include "engine/base/Wait.h"
#include "game/feel/SoundManager.h"
#include "game/ui/UIStateToggle.h"

namespace game {

GoalReminderHUD::GoalType GoalReminderHUD::GetGoalTypeFromLevelGoalType(LevelGoalType type) {
  switch (type) {
    case LevelGoalType::Score:
      return GoalType::Score;
    case LevelGoalType::Eat:
      return GoalType::Eat;
    case LevelGoalType::Percent:
      return GoalType::Percent;
    default:
      return GoalType::Unknown;
  }
}

void GoalReminderHUD::Setup(GoalType type) {
  m_goalTypeStateToggle->SetState(type == GoalType::Unknown ? "Default" : EnumName(type));
  if (m_goalCompletedAnimator) m_goalCompletedAnimator->SetTrigger("idle");
}

void GoalReminderHUD::SetupGrowth(int size) { m_text->Show("TXT_INFINITE_TOWER_HINT", {std::to_string(size)}); }

Task<bool> GoalReminderHUD::Appear(Token token) {
  if (!m_showHideAnimator) co_return false;  // the match is being left
  SoundManager::PlaySound(m_showSFX);
  const bool isOvertaken = co_await Quietly(Attach(m_showHideAnimator->ShowAsync(), token));
  co_return !isOvertaken && !token.IsCancelled();
}

Task<> GoalReminderHUD::ShowWithDelayAsync(float delaySeconds) {
  m_showHideCancellationTokenSource.Renew();
  const Token token = m_showHideCancellationTokenSource;
  if (delaySeconds > 0 && co_await Quietly(Delay(delaySeconds, Clock::Scaled, token))) co_return;
  co_await Appear(token);
}

Task<> GoalReminderHUD::ShowAndHideAsync(float autoHideDelaySeconds) {
  m_showHideCancellationTokenSource.Renew();
  const Token token = m_showHideCancellationTokenSource;
  if (!co_await Appear(token) || autoHideDelaySeconds <= 0) co_return;
  if (!co_await Quietly(Delay(autoHideDelaySeconds, Clock::Scaled, token))) co_await m_showHideAnimator->HideAsync();
}

Task<> GoalReminderHUD::HideAsync(bool skipAnimation) {
  m_showHideCancellationTokenSource.Renew();
  co_await Quietly(Attach(m_showHideAnimator->HideAsync(skipAnimation), m_showHideCancellationTokenSource));
}

void GoalReminderHUD::NotifyGoalCompleted() {
  if (!IsVisible()) return;
  if (m_goalCompletedAnimator) m_goalCompletedAnimator->SetTrigger("goal_completed");
  SoundManager::PlaySound(m_goalCompletedSFX);
}

void GoalReminderHUD::Describe(Fields& f) {
  f(NAMED(m_goalTypeStateToggle))(NAMED(m_showHideAnimator))(NAMED(m_goalCompletedAnimator))(NAMED(m_goalCompletedAnimationDuration));
  f(NAMED(m_text))(NAMED(m_showSFX))(NAMED(m_goalCompletedSFX));
}

}  // namespace game

#include "game/hud/GoalReminderHUD.h"

#include "engine/base/Wait.h"
#include "game/feel/SoundManager.h"

namespace game {

void GoalReminderHUD::Setup(std::string phrase, std::vector<std::string> replacements) {
  m_text->Show(std::move(phrase), std::move(replacements));
  if (m_goalCompletedAnimator) m_goalCompletedAnimator->SetTrigger("idle");
}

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
  f(NAMED(m_showHideAnimator))(NAMED(m_goalCompletedAnimator))(NAMED(m_goalCompletedAnimationDuration));
  f(NAMED(m_text))(NAMED(m_showSFX))(NAMED(m_goalCompletedSFX));
}

}  // namespace game

#include "game/levels/StarResultsView.h"

#include "engine/base/Wait.h"
#include "engine/ui/Text.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/levels/StarResultsService.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/system/TimeFormattingUtils.h"

namespace game {

void StarResultsView::OnEnabled() {
  if (m_infoButton) m_infoButton->clicked.Add(this, &StarResultsView::ToggleTutorial);
}

void StarResultsView::OnDisabled() {
  if (m_infoButton) m_infoButton->clicked.Remove(this, &StarResultsView::ToggleTutorial);
}

void StarResultsView::Setup(int obtainedStars, Duration elapsedTime) {
  m_obtainedStars = std::clamp(obtainedStars, 0, int(m_stars.size()));
  m_elapsedTime = elapsedTime;
  using Time = TimeFormattingUtils;
  if (m_timerText)
    m_timerText->text = Time::FormatTime(elapsedTime.Seconds(), Time::Format::DigitsPadWithZeros, 2, Time::Precision::Minutes, true);
  if (m_tutorialText) {
    m_tutorialText->Show(m_tutorialText->phrase, {NumberFormattingUtils::FormatNumber(StarResultsService::MaxStars)});
  }
  ShowStarsWithoutAnimation();
}

void StarResultsView::PrepareForAnimation() {
  for (const Ref<UIAnimator>& star : m_stars) star->Hide(true);
  if (m_tutorialAnimator) m_tutorialAnimator->Hide(true);
}

void StarResultsView::ShowStarsWithoutAnimation() {
  PrepareForAnimation();
  for (int i = 0; i < m_obtainedStars; ++i) m_stars[i]->Show(true);
}

Task<> StarResultsView::LaunchStarsAnimationAsync() {
  PrepareForAnimation();
  for (int i = 0; i < m_obtainedStars; ++i) {
    m_stars[i]->Show();
    SoundManager::PlaySound("collect_gem");
    HapticFeedback::TriggerHaptic(HapticForce::Heavy);
    if (co_await Quietly(Delay(m_delayBetweenStars, Clock::Scaled, Lifetime()))) co_return;  // the view is gone
  }
}

void StarResultsView::ShowTutorial() {
  if (m_tutorialAnimator) m_tutorialAnimator->Show();
}

void StarResultsView::Describe(Fields& f) {
  f(NAMED(m_stars))(NAMED(m_delayBetweenStars))(NAMED(m_timerText))(NAMED(m_infoButton))(NAMED(m_tutorialAnimator))(NAMED(m_tutorialText));
}

}  // namespace game

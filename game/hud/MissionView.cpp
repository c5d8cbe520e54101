#include "game/hud/MissionView.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIAnimator.h"

namespace game {

static constexpr const char* OnCompletedAnimationStateName = "GoalCompleted";

static void ShowAtOnce(const Ref<UIAnimator>& animator, bool show) {
  if (animator) show ? animator->ForceShow(true) : animator->ForceHide(true);
}

void MissionView::Init(Ref<ILevelGoalData> mission, Ref<Transform> particleParent) {
  BaseMissionView::Init(std::move(mission), std::move(particleParent));
  if (m_icon) m_icon->sprite = m_mission->Icon();
  if (m_descriptionText) m_descriptionText->text = m_mission->GoalDescription();
  const bool hasBoth = m_progressTextAnimator && m_progressBarAnimator, asksForThings = m_mission->Kind().asksForThings;
  ShowAtOnce(m_progressTextAnimator, !hasBoth || asksForThings);
  ShowAtOnce(m_progressBarAnimator, !hasBoth || !asksForThings);
  ShowAtOnce(m_checkAnimator, false);
  MissionView::UpdateProgressVisuals(0);
}

void MissionView::UpdateProgressVisuals(float value, float targetValue) {
  if (m_progressText) {
    const bool hasTarget = m_mission->Kind().HasTarget();
    const float shown = m_showRemainingValue && hasTarget ? std::max(targetValue - value, 0.f) : value;
    m_progressText->text = NumberFormattingUtils::FormatNumber(int(shown));
    if (m_showTarget && hasTarget) m_progressText->text += "/" + NumberFormattingUtils::FormatNumber(int(targetValue));
  }
  if (m_progressBar) m_progressBar->SetValue(targetValue > 0 ? m_progressBarEaseCurve(std::clamp(value / targetValue, 0.f, 1.f)) : 0);
}

Task<> MissionView::PlayCompleteAnimationAsync() {
  std::vector<Task<>> all;
  if (m_progressTextAnimator) all.push_back(m_progressTextAnimator->HideAsync());
  if (m_progressBarAnimator) all.push_back(m_progressBarAnimator->HideAsync());
  if (m_checkAnimator) all.push_back(m_checkAnimator->ShowAsync());
  if (m_onCompleteAnimatorAwaiter) all.push_back(m_onCompleteAnimatorAwaiter->PlayAnimationAndWait(OnCompletedAnimationStateName));
  co_await Quietly(Attach(All(std::move(all)), Lifetime()));
}

void MissionView::Describe(Fields& f) {
  BaseMissionView::Describe(f);
  f(NAMED(m_icon))(NAMED(m_descriptionText))(NAMED(m_progressBar))(NAMED(m_progressBarAnimator));
  f(NAMED(m_progressBarEaseCurve))(NAMED(m_progressText))(NAMED(m_progressTextAnimator))(NAMED(m_showRemainingValue));
  f(NAMED(m_showTarget))(NAMED(m_checkAnimator))(NAMED(m_onCompleteAnimatorAwaiter));
}

}  // namespace game

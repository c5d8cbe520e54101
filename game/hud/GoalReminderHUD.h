#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/LocalizedText.h"
#include "game/hud/BaseGameHud.h"
#include "game/ui/UIAnimator.h"

namespace game {

// A banner that reminds the player of a goal. The newest request wins.
class GoalReminderHUD : public Component, public IHudElement {
public:
  bool IsVisible() const { return m_showHideAnimator->IsVisible(); }
  float GoalCompletedAnimationDuration() const { return m_goalCompletedAnimationDuration; }
  void Setup(std::string phrase, std::vector<std::string> replacements = {});
  void Show() override { Start(ShowAsync()); }
  Task<> ShowAsync() { return ShowWithDelayAsync(0); }
  Task<> ShowWithDelayAsync(float delaySeconds);
  Task<> ShowAndHideAsync(float autoHideDelaySeconds);  // 0: it stays
  void Hide() override { Hide(false); }
  void Hide(bool skipAnimation) { Start(HideAsync(skipAnimation)); }
  Task<> HideAsync(bool skipAnimation);
  void NotifyGoalCompleted();
  void OnDestroyed() override { m_showHideCancellationTokenSource.Cancel(); }
  void Describe(Fields&) override;

private:
  Task<bool> Appear(Token);  // false: somebody wants something else
  Ref<LocalizedText> m_text;
  Ref<UIAnimator> m_showHideAnimator;
  Ref<Animator> m_goalCompletedAnimator;  // optional
  float m_goalCompletedAnimationDuration = 1;
  std::string m_showSFX = "countdown-beep-2", m_goalCompletedSFX = "PointCollect";
  CancelSource m_showHideCancellationTokenSource;
};

}  // namespace game

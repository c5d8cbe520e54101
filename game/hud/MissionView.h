#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/core/AnimatorExtensions.h"
#include "game/hud/BaseMissionView.h"

namespace game {

class UIAnimator;

// A goal that counts points or things: a picture with a counter, a bar, or both.
class MissionView : public BaseMissionView {
public:
  void Init(Ref<ILevelGoalData> mission, Ref<Transform> particleParent) override;
  void UpdateProgressVisuals(float value) override { UpdateProgressVisuals(value, float(m_mission->GoalTarget())); }
  virtual void UpdateProgressVisuals(float value, float targetValue);
  Task<> PlayCompleteAnimationAsync() override;
  void Describe(Fields&) override;

private:
  Ref<Image> m_icon;
  Ref<Text> m_descriptionText, m_progressText;
  Ref<Slider> m_progressBar;
  Ref<UIAnimator> m_progressBarAnimator, m_progressTextAnimator, m_checkAnimator;
  Easing m_progressBarEaseCurve = Ease::Linear;
  bool m_showRemainingValue = true, m_showTarget = false;
  Ref<AnimatorWaitForAnimation> m_onCompleteAnimatorAwaiter;
};

}  // namespace game

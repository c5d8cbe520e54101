#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/hud/BaseMissionView.h"

namespace game {

class LevelGoalService;
class PercentGoalHandler;

// The goal to eat a share of the map: a bar that is full when it is reached, and both shares in percent.
class PercentGoalView : public BaseMissionView {
public:
  void Init(Ref<ILevelGoalData> mission, Ref<Transform> particleParent) override;
  bool IsGoalCompleted(float value) const override;
  void UpdateProgress(float value, int flyingParticlesAmount) override;
  void UpdateProgressVisuals(float value) override;
  Task<> PlayCompleteAnimationAsync() override;
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  Ptr<PercentGoalHandler> Handler() const;
  void KeepTextInside();
  Task<> ShowHideDebugTexts();
  void UpdateDebugElements();
  Ref<Slider> m_slider;
  Easing m_sliderEaseCurve = Ease::Linear;
  Ref<Text> m_text;                    // goes with the bar's end
  Ref<Transform> m_percentTextLimit;   // but not beyond this
  Ref<SceneObject> m_goalReachedText;  // optional
  bool m_followFill = true;
  Ref<Text> m_debugText;  // the numbers behind it, while the developer asks for them
  mutable Ptr<LevelGoalService> m_goalsService;
};

}  // namespace game

#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/LocalizedText.h"
#include "game/ui/UIAnimator.h"

namespace game {
using namespace engine;

// Shows the stars of a level and its time.
class StarResultsView : public Component {
public:
  void Setup(int obtainedStars, Duration elapsedTime);
  void ShowStarsWithoutAnimation();
  void PrepareForAnimation();  // no star is there
  Task<> LaunchStarsAnimationAsync();
  void ShowTutorial();
  const std::vector<Ref<UIAnimator>>& Stars() const { return m_stars; }
  float DelayBetweenStars() const { return m_delayBetweenStars; }
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  void ToggleTutorial() { Start(m_tutorialAnimator->ToggleAsync()); }
  std::vector<Ref<UIAnimator>> m_stars;
  float m_delayBetweenStars = 0.15f;  // seconds
  Ref<Text> m_timerText;
  Ref<Button> m_infoButton;
  Ref<UIAnimator> m_tutorialAnimator;
  Ref<LocalizedText> m_tutorialText;
  int m_obtainedStars = 0;
  Duration m_elapsedTime;
};

}  // namespace game

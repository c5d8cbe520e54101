/*
 * Declares a progress bar whose course is fixed in the base and whose look comes from subclasses.
 * Initialize calls Setup and then AnimateSlider; the subclass has to call the function it was
 * given when its animation is over, as only that brings the balloon, the unlocked state and the
 * caller's callback. The slider and the ring of dots differ just in these two steps.
 */
#pragma once
#include <functional>

#include "engine/motion/TweenAnimation.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/levels/MapParameters.h"

namespace engine {
class Image;
class LocalizedText;
}  // namespace engine

namespace game {

class BiomesService;
class RadialDotWidget;
class TweenAnimationSequence;
class UIAnimator;
class UIStateToggle;

// After a won level: how far it is to the next world.
class BiomesProgressBar : public UIComponent {
public:
  static constexpr const char *DEFAULT_STATE = "Default", *UNLOCKED_STATE = "Unlocked",
                              *TXT_KEY_TUTORIAL_FIRST_SEEN = "TXT_BIOMES_PROGRESS_TUTORIAL_FIRST_SEEN",
                              *TXT_KEY_TUTORIAL_FIRST_UNLOCK = "TXT_BIOMES_PROGRESS_TUTORIAL_FIRST_UNLOCK";
  using OnComplete = std::function<void(bool unlocked, bool showsTutorial)>;
  // currentLevel already includes the level just won, so the display starts one below it. Equal
  // numbers mean that the world is unlocked.
  void Initialize(MapParameters::Biome, int currentLevel, int nextLevel, bool fromUnifyEndScreen, OnComplete onSliderAnimationComplete);
  void HideTutorial();  // if it shows one
  void Describe(Fields&) override;

protected:
  virtual void Setup(int /*currentLevel*/, int /*nextLevel*/) {}
  // An override must keep onComplete until its animation ends; the empty one here never calls it.
  virtual void AnimateSlider(int /*currentLevel*/, int /*nextLevel*/, float /*delayToAnimateSlider*/,
                             std::function<void()> /*onComplete*/) {}
  Ref<Image> m_icon;
  // The slider manages without this text, but the ring of dots needs it.
  Ref<Text> m_progressText;
  float m_textAnimationDuration = 1;

private:
  void OnAnimated(bool isUnlocked);
  void ShowBalloon(const char* key);
  Ref<UIStateToggle> m_uiStates;
  // Seconds before the dots start; fromUnifyEndScreen picks the second one.
  float m_delayToFillBar = 0.8f, m_delayToFillBarUnifyEndScreen = 1;
  Ref<UIAnimator> m_tutorialBalloon;
  Ref<LocalizedText> m_tutorialText;  // in it
  bool m_showsTutorial = false;
  OnComplete m_onComplete;
  // Set by Initialize, and used again in OnAnimated when the animation is over.
  Ptr<BiomesService> m_biomesService;
};

class BiomesProgressBarSlider : public BiomesProgressBar {
public:
  void Describe(Fields&) override;

private:
  void Setup(int currentLevel, int nextLevel) override;
  void AnimateSlider(int currentLevel, int nextLevel, float delayToAnimateSlider, std::function<void()> onComplete) override;
  Ref<Slider> m_slider;
  float m_sliderAnimationDuration = 1.25f;
  Easing m_animationEase = Ease::OutSine;
};

class BiomesProgressBarRadialDot : public BiomesProgressBar {  // a dot for each level
public:
  static constexpr const char *NEXT_MAP_KEY = "TXT_BIOMES_PROGRESS_BAR_NEXT_MAP", *UNLOCKED_KEY = "TXT_BIOMES_PROGRESS_BAR_UNLOCKED";
  void PlayAnimationsWithDelay();
  void Describe(Fields&) override;

private:
  void Setup(int currentLevel, int nextLevel) override;
  void AnimateSlider(int currentLevel, int nextLevel, float delayToAnimateSlider, std::function<void()> onComplete) override;
  Task<> Animate(int currentLevel, int nextLevel, float delay, std::function<void()> onComplete);
  void SetProgressText(int start, int next);
  Ref<RadialDotWidget> m_radialDotWidget;
  Ref<TweenAnimationSequence> tweenAnimationSequence;
  // Seconds between one dot and the next, and from the last dot to the new count.
  float m_delayBetweenDots = 0.1f, m_delayToUpdateProgressText = 0.25f;
  Color m_notCompletedTextColor{1, 1, 1, 1};
  Ref<LocalizedText> m_lockedText;
  Ref<TweenAnimation> m_progressTextAnimation;
  // Starts the sequence at the dot of the current level instead of playing the ring from its first
  // dot.
  bool m_startDotFromCurrentLevel = false;
};

}  // namespace game

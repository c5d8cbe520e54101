/*
 * Plays the progress towards the next world after a level was won, from the level before to the
 * one just reached. The shared part picks the icon, lets the subclass show the starting state and
 * run its animation, and gets control back through a callback. Then it switches to the unlocked
 * state if the last level was reached, shows a tutorial balloon if the service says one is due,
 * and reports both to the caller. One subclass fills a slider, the other lights dots in a
 * coroutine.
 */
#include "game/meta/BiomesProgressBar.h"

#include "engine/base/Wait.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "game/core/ServiceLocator.h"
#include "game/core/TweenAnimationCollection.h"
#include "game/core/UIExtensions.h"
#include "game/feel/SoundManager.h"
#include "game/meta/BiomesService.h"
#include "game/ui/RadialDotWidget.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void BiomesProgressBar::Describe(Fields& f) {
  f(NAMED(m_icon))(NAMED(m_progressText))(NAMED(m_uiStates))(NAMED(m_textAnimationDuration))(NAMED(m_delayToFillBar));
  f(NAMED(m_delayToFillBarUnifyEndScreen))(NAMED(m_tutorialBalloon))(NAMED(m_tutorialText));
  UIComponent::Describe(f);
}

void BiomesProgressBar::Initialize(MapParameters::Biome biomeType, int currentLevel, int nextLevel, bool fromUnifyEndScreen,
                                   OnComplete onSliderAnimationComplete) {
  m_biomesService = ServiceLocator::FindGlobal<BiomesService>();
  // Without the service nothing is shown, and the caller's callback isn't called.
  if (!m_biomesService) return;
  m_onComplete = std::move(onSliderAnimationComplete);
  if (m_uiStates) m_uiStates->SetState(DEFAULT_STATE);
  if (m_icon) m_icon->sprite = m_biomesService->GetBiomeProgressBarVisuals(biomeType);
  // Setup comes first, as it puts up the old count from which the animation starts.
  Setup(currentLevel, nextLevel);
  const Ref<BiomesProgressBar> self = this;
  AnimateSlider(currentLevel, nextLevel, fromUnifyEndScreen ? m_delayToFillBarUnifyEndScreen : m_delayToFillBar,
                [self, isUnlocked = currentLevel == nextLevel] {
                  // The bar may be gone by the time the animation ends, so the reference is tested
                  // before use.
                  if (self) self->OnAnimated(isUnlocked);
                });
}

void BiomesProgressBar::OnAnimated(bool isUnlocked) {
  // Cleared first, so that the callback reports the balloon of this run and not of an earlier one.
  m_showsTutorial = false;
  if (isUnlocked) {
    if (m_uiStates) m_uiStates->SetState(UNLOCKED_STATE);
    SoundManager::PlaySound("Reward_small_01");
    if (m_biomesService->CheckTriggerProgressBarUnlocked()) ShowBalloon(TXT_KEY_TUTORIAL_FIRST_UNLOCK);
  } else if (m_biomesService->CheckTriggerFirstProgressBarTutorial()) {
    ShowBalloon(TXT_KEY_TUTORIAL_FIRST_SEEN);
  }
  if (m_onComplete) m_onComplete(isUnlocked, m_showsTutorial);
}

void BiomesProgressBar::ShowBalloon(const char* key) {
  m_showsTutorial = true;
  if (!m_tutorialBalloon) return;
  m_tutorialBalloon->object->SetActive(true);
  m_tutorialBalloon->Show();
  if (m_tutorialText) m_tutorialText->Show(key);
}

void BiomesProgressBar::HideTutorial() {
  // The exchange clears the flag, so a second call does nothing.
  if (std::exchange(m_showsTutorial, false) && m_tutorialBalloon) m_tutorialBalloon->Hide();
}

// ---- A bar

void BiomesProgressBarSlider::Describe(Fields& f) {
  f(NAMED(m_slider))(NAMED(m_sliderAnimationDuration))(NAMED(m_animationEase));
  BiomesProgressBar::Describe(f);
}

void BiomesProgressBarSlider::Setup(int currentLevel, int nextLevel) {
  // Holds the text and the goal by value, because the tween goes on calling it after Setup has
  // returned.
  const auto show = [text = m_progressText, nextLevel](int level) {
    if (text) text->text = Format("{0}/{1}", level, nextLevel);
  };
  show(currentLevel - 1);
  // Level 3 of 5 counts from 2/5 to 3/5. This runs beside the slider's tween with its own duration
  // and reports no end.
  Tween::To(Property<int>{this, [=] { return currentLevel - 1; }, show}, currentLevel, m_textAnimationDuration);
}

void BiomesProgressBarSlider::AnimateSlider(int currentLevel, int nextLevel, float, std::function<void()> onComplete) {
  // At least 1, so a goal of 0 doesn't divide by zero. Level 3 of 5 moves the slider from 0.4 to
  // 0.6.
  const float levels = float(std::max(nextLevel, 1));
  m_slider->SetValue(float(currentLevel - 1) / levels);
  // The end of this tween is what leads to OnAnimated. It starts at once; the delay chosen in
  // Initialize matters to the dots only.
  Tween::To(Property<float>{this, [this] { return m_slider->Value(); }, [this](float value) { m_slider->SetValue(value); }},
            float(currentLevel) / levels, m_sliderAnimationDuration, {.ease = m_animationEase, .onComplete = std::move(onComplete)});
}

// ---- A ring of dots

void BiomesProgressBarRadialDot::Describe(Fields& f) {
  f(NAMED(m_radialDotWidget))(NAMED(tweenAnimationSequence))(NAMED(m_delayBetweenDots))(NAMED(m_delayToUpdateProgressText));
  f(NAMED(m_notCompletedTextColor))(NAMED(m_lockedText))(NAMED(m_progressTextAnimation))(NAMED(m_startDotFromCurrentLevel));
  BiomesProgressBar::Describe(f);
}

void BiomesProgressBarRadialDot::SetProgressText(int start, int next) {
  m_progressText->text =
      start == next ? Format("{0}/{1}", start, start)
                    : Format("{0}{1}/{2}", start, "<color=#" + ColorUtils::ColorToHex(m_notCompletedTextColor).substr(0, 6) + ">", next);
}

void BiomesProgressBarRadialDot::Setup(int currentLevel, int nextLevel) {
  SetProgressText(currentLevel - 1, nextLevel);
  if (m_lockedText) m_lockedText->Show(currentLevel == nextLevel ? UNLOCKED_KEY : NEXT_MAP_KEY);
  if (m_startDotFromCurrentLevel) m_radialDotWidget->EnableInnerDots(true, 0);
}

void BiomesProgressBarRadialDot::AnimateSlider(int currentLevel, int nextLevel, float delayToAnimateSlider,
                                               std::function<void()> onComplete) {
  m_radialDotWidget->EnableInnerDots(false, m_startDotFromCurrentLevel ? currentLevel - 1 : 0);
  Start(Animate(currentLevel, nextLevel, delayToAnimateSlider, std::move(onComplete)));
}

// Takes its arguments by value, since it goes on after AnimateSlider has returned. The waits hang
// on the bar's lifetime; when one reports that it was cut short, the task ends there, without the
// new text and without onComplete.
Task<> BiomesProgressBarRadialDot::Animate(int currentLevel, int nextLevel, float delay, std::function<void()> onComplete) {
  if (co_await Quietly(NextFrame(Lifetime()))) co_return;
  m_radialDotWidget->Initialize(currentLevel, nextLevel);
  if (co_await Quietly(Delay(delay, Clock::Unscaled, Lifetime()))) co_return;
  m_radialDotWidget->EnableInnerDots(true, 0);
  // With the flag set, level 4 begins at index 3, its own dot; level 0 is held at the first.
  const int first = m_startDotFromCurrentLevel ? std::max(currentLevel - 1, 0) : 0;
  if (tweenAnimationSequence) tweenAnimationSequence->PlayTweensWithDelay(m_delayBetweenDots, 0, first);
  // Waits until the current level's dot has its turn: at 0.1 per dot, level 4 takes 0.3 seconds
  // from the start of the ring, or a single step of 0.1 when beginning at its own dot.
  const float dots = m_startDotFromCurrentLevel ? 1 : float(currentLevel - 1);
  if (co_await Quietly(Delay(m_delayBetweenDots * dots, Clock::Unscaled, Lifetime()))) co_return;
  if (const auto& targets = m_radialDotWidget->Targets(); !targets.empty()) {
    // Levels count from 1 and dots from 0. A level beyond the last dot uses the last one.
    const Ref<Transform>& dot = targets[size_t(std::clamp(currentLevel - 1, 0, int(targets.size()) - 1))];
    // The second child is switched on, if the dot has one.
    if (dot->Children().size() > 1) dot->Children()[1]->object->SetActive(true);
  }
  if (co_await Quietly(Delay(m_delayToUpdateProgressText, Clock::Unscaled, Lifetime()))) co_return;
  // The count changes only now, after the dot, so text and ring tell the same story.
  SetProgressText(currentLevel, nextLevel);
  if (m_progressTextAnimation) m_progressTextAnimation->Make();
  if (onComplete) onComplete();
}

// Plays the sequence by itself, without the waits and the text. Here it must be assigned, while
// Animate can do without it.
void BiomesProgressBarRadialDot::PlayAnimationsWithDelay() { tweenAnimationSequence->PlayTweensWithDelay(m_delayBetweenDots); }

}  // namespace game

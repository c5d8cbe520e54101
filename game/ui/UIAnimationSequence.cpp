/*
 * Builds one engine sequence from a list of animations, plays it and discards it when the list is
 * replaced. A launch of a show or hide plays what RecreateIfNeeded or Recreate built before, and
 * does nothing without it; a loop calls RecreateIfNeeded itself. Original values should be saved
 * while the object is at rest, because a rebuild asks the animator to restore them first.
 */
#include "game/ui/UIAnimationSequence.h"

#include <algorithm>

#include "game/ui/UIAnimations.h"
#include "game/ui/UIAnimator.h"

namespace game {

void UIAnimationSequence::SetAnimations(std::vector<Ptr<UIAnimation>> animations) {
  // The old sequence holds tweens of the animations that are being replaced.
  KillSequence();
  m_animations = std::move(animations);
  SetDirty(true);
}

bool UIAnimationSequence::IsDirty() const {
  return std::ranges::any_of(m_animations, [](const Ptr<UIAnimation>& animation) { return animation && animation->Dirty(); });
}

void UIAnimationSequence::SetDirty(bool dirty) {
  for (const Ptr<UIAnimation>& animation : m_animations)
    if (animation) animation->SetDirty(dirty);
}

void UIAnimationSequence::RecreateIfNeeded(UIAnimator& animator) {
  if (!m_sequence || IsDirty()) Recreate(animator);
}

void UIAnimationSequence::Recreate(UIAnimator& animator) {
  // Killed first, or a running tween could write over the values restored next.
  KillSequence();
  // Tweens take the object's present value as one end. Without this, a show rebuilt in the middle
  // of a fade at alpha 0.4 would end at 0.4 instead of 1.
  animator.RestoreOriginalValues();
  SetDirty(false);
  // The clock is chosen here, so a later change of IgnoreTimeScale takes effect at the next build.
  m_sequence = engine::Sequence::Make(
      {.paused = true, .clock = animator.IgnoreTimeScale ? Clock::Unscaled : Clock::Scaled, .owner = Ref<Object>(&animator)});
  // The sequence exists from here on, but stays empty without an object to animate.
  if (!animator.object) return;
  // A delay is a place on the timeline, so animations may overlap: delay 0.1 with duration 0.25
  // covers 0.1 to 0.35, whatever the others do.
  for (const Ptr<UIAnimation>& animation : m_animations)
    if (animation) m_sequence->Insert(animation->BaseConfig().Delay(), animation->CreateTween(animator, AnimationType()));
}

Task<> UIAnimationSequence::LaunchAsync(UIAnimator&, bool animate, Token token) {
  if (!m_sequence) return {};
  m_sequence->Restart();
  if (animate && m_sequence->Duration() > 0) return m_sequence->Finished(std::move(token));
  m_sequence->Complete();  // also when it has no length, or its object would stay where a show begins
  return {};
}

Task<> UILoopAnimationSequence::LaunchAsync(UIAnimator& animator, bool, Token) {
  RecreateIfNeeded(animator);
  // Without a length there is nothing to repeat, so such a loop isn't started.
  if (Sequence()->Duration() > 0) Sequence()->Restart();
  return {};
}

void UIAnimationSequence::Pause() {
  if (m_sequence) m_sequence->Pause();
}

void UIAnimationSequence::KillSequence() {
  // The member is emptied before the kill, so code that the kill might run finds no sequence here.
  if (m_sequence) std::exchange(m_sequence, nullptr)->Kill();
}

void UIAnimationSequence::SaveOriginalValues(UIAnimator& animator) {
  for (const Ptr<UIAnimation>& animation : m_animations)
    if (animation) animation->SaveOriginalValue(animator);
}

void UIAnimationSequence::RestoreOriginalValues(UIAnimator& animator) {
  for (const Ptr<UIAnimation>& animation : m_animations)
    if (animation) animation->RestoreOriginalValue(animator);
}

void UIAnimationSequence::CopyAnimationsFrom(const UIAnimationSequence& other) {
  // Filled before SetAnimations replaces the list, so even a copy from itself works.
  std::vector<Ptr<UIAnimation>> copies;
  for (const Ptr<UIAnimation>& animation : other.m_animations)
    if (animation) copies.push_back(UIAnimationFactory::CreateFromConfig(animation->BaseConfig()));
  SetAnimations(std::move(copies));
}

void UIAnimationSequence::InvertAnimations() {
  for (const Ptr<UIAnimation>& animation : m_animations)
    if (animation) animation->BaseConfig().SwapFromToValues();
}

void UIAnimationSequence::Describe(Fields& fields, const char* name, const char* preName, const char* postName) {
  // The names come from the caller, so one owner can save several sequences side by side.
  fields(name, m_animations)(preName, OnPreAnimation)(postName, OnPostAnimation);
}

}  // namespace game

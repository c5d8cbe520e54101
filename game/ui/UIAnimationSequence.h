#pragma once
#include "engine/motion/Sequence.h"
#include "engine/scene/Calls.h"
#include "game/ui/UIAnimation.h"

namespace game {

struct UIAnimationSequencePreset;

using UIAnimatorEvent = AuthoredEvent<Ref<UIAnimator>>;

// What an animator plays on one occasion. It is built once and replayed until one of its animations changes.
class UIAnimationSequence {
public:
  UIAnimatorEvent OnPreAnimation, OnPostAnimation;
  virtual ~UIAnimationSequence() { KillSequence(); }
  virtual UIAnimationSequenceType AnimationType() const = 0;
  virtual Task<> LaunchAsync(UIAnimator& animator, bool animate, Token = {});  // from the start; without animate it is at its end at once

  const std::vector<Ptr<UIAnimation>>& Animations() const { return m_animations; }
  void SetAnimations(std::vector<Ptr<UIAnimation>> animations);
  const Ptr<engine::Sequence>& Sequence() const { return m_sequence; }  // none: not built yet
  bool IsPlaying() const { return m_sequence && m_sequence->IsPlaying(); }
  bool IsDirty() const;
  void SetDirty(bool dirty);
  void RecreateIfNeeded(UIAnimator& animator);
  void Recreate(UIAnimator& animator);  // a show already puts its object where it begins
  void Pause();
  void SaveOriginalValues(UIAnimator& animator);
  void RestoreOriginalValues(UIAnimator& animator);

  void ApplyPreset(const UIAnimationSequencePreset&);
  void CopyAnimationsFrom(const UIAnimationSequence& other);
  void InvertAnimations();
  void Describe(Fields&, const char* name, const char* preName, const char* postName);

private:
  void KillSequence();
  std::vector<Ptr<UIAnimation>> m_animations;  // content may leave some empty
  Ptr<engine::Sequence> m_sequence;
};

class UIShowAnimationSequence : public UIAnimationSequence {
public:
  UIAnimationSequenceType AnimationType() const override { return UIAnimationSequenceType::Show; }
};

class UIHideAnimationSequence : public UIAnimationSequence {
public:
  UIAnimationSequenceType AnimationType() const override { return UIAnimationSequenceType::Hide; }
};

class UILoopAnimationSequence : public UIAnimationSequence {
public:
  UIAnimationSequenceType AnimationType() const override { return UIAnimationSequenceType::Loop; }
  Task<> LaunchAsync(UIAnimator& animator, bool animate, Token = {}) override;  // nobody waits for its loops
  void Launch(UIAnimator& animator) { Start(LaunchAsync(animator, true)); }
};

}  // namespace game

/*
 * Defines animations with one common life: capture the start state once, rewind to the beginning,
 * play forward or back. The base class keeps the timing, the task and the activation, while
 * subclasses supply the start state, the rewound state and the tween. A sequence awaits each
 * view's task before it plays the next.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

// Brings an interface object in, and out again.
class AbstractAnimationView : public UIComponent {
public:
  // Raised once the tween has been created, before Play() returns.
  Event<AbstractAnimationView&> StartPlay;
  float Duration = 0.1f;
  Easing EaseIn = Ease::OutBack, EaseOut = Ease::InBack;
  Task<> Play(bool deactivateOnFinish, bool forward);  // ends a little before its tween does
  void Rewind(bool active);
  void Describe(Fields&) override;

protected:
  // Runs once, before the first PlayInternal() or RewindInternal(), so start values are read here.
  virtual void InitializeInternal() {}
  virtual void RewindInternal() = 0;
  virtual Ptr<Tween> PlayInternal(bool forward, TweenOptions) = 0;

private:
  void Initialize();
  void OnFrame() override;
  float blockModifier = 0.8f, finishDelay = 0;  // the share of Duration that a play takes; what its task waits beyond that
  bool initialized = false, isPlaying = false, m_deactivateOnFinish = false;
  double playEndTime = 0;
  // Empty until the first Play(). OnFrame() can rely on it because isPlaying is set only after it
  // is filled.
  std::optional<TaskSource<>> finishPromise;
  Ptr<Tween> m_tween;
};

// Here from and to are shares of the alpha that the object starts with.
class FadeAnimationView : public AbstractAnimationView {
public:
  void Describe(Fields&) override;

private:
  Property<float> Alpha();  // of its text, picture or group
  void InitializeInternal() override { startValue = Alpha().get(); }
  void RewindInternal() override { Alpha().set(startValue * from); }
  Ptr<Tween> PlayInternal(bool forward, TweenOptions) override;
  float from = 0, to = 1, startValue = 1;
};

// Comes in to the place it was laid out at and leaves towards outPosition; only a rewind puts it
// at inPosition.
class MoveAnimationView : public AbstractAnimationView {
public:
  enum class Directions { Left, Right, Top, Bottom };
  void Describe(Fields&) override;

private:
  Vec2 Beside(Directions) const;  // one canvas away
  void InitializeInternal() override;
  void RewindInternal() override { Rectangle().SetAnchoredPosition(inPos); }
  Ptr<Tween> PlayInternal(bool forward, TweenOptions) override;
  Directions inPosition = Directions::Left, outPosition = Directions::Left;
  Vec2 inPos{0}, outPos{0}, currentPos{0};
};

// Multiplies the starting scale: without punch, an object of scale 2 rewinds to 0 and grows back
// to 2 with the defaults.
class UiScaleAnimationView : public AbstractAnimationView {
public:
  void Describe(Fields&) override;

private:
  void InitializeInternal() override { startScale = transform->LocalScale(); }
  void RewindInternal() override { transform->SetLocalScale(startScale * fromMultiplier); }
  Ptr<Tween> PlayInternal(bool forward, TweenOptions) override;
  float fromMultiplier = 0, toMultiplier = 1;
  bool punch = false;
  Vec3 startScale{1};
};

// Plays several, one after another.
class AnimationSequenceController : public Component {
public:
  Task<> Play(bool forward);
  Task<> Play(std::vector<Ref<AbstractAnimationView>> views);
  void Rewind();
  void Describe(Fields& fields) override { fields(NAMED(sequence)); }

private:
  std::vector<Ref<AbstractAnimationView>> sequence;
};

}  // namespace game

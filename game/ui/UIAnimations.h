/*
 * Defines the kinds of animation, each as a config and the animation that plays it. A config with
 * values says what its anchors must be and which value is read from them; the animation says
 * through Animated which property of the target moves. Saving, restoring and tween building come
 * from the shared templates unless a kind overrides them.
 */
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "game/ui/UIAnimation.h"

namespace game {

// ---- What each kind of animation is told

class UIMoveAnimationConfig : public UIAnimationConfigOf<Vec3, Transform> {
public:
  // The same word leads back to this class when a preset is read.
  const char* AnimationTypeId() const override { return UIAnimationTypeId::Move; }

private:
  // Copied as its own class, so values and anchors come along; a copy of the base alone would cut
  // them off.
  std::shared_ptr<UIAnimationConfig> Copy() const override { return std::make_shared<UIMoveAnimationConfig>(*this); }
  // The local place of the anchor, whereas CreateTween of a move measures by Position.
  Vec3 GetValueFromAnchor(const Transform& anchor) const override { return anchor.LocalPosition(); }
};

class UIRotateAnimationConfig : public UIAnimationConfigOf<Vec3, Transform> {
public:
  const char* AnimationTypeId() const override { return UIAnimationTypeId::Rotate; }
  engine::RotateMode RotateMode() const { return m_rotateMode; }
  void SetRotateMode(engine::RotateMode mode) { Set(m_rotateMode, mode); }
  void CopyFrom(const UIAnimationConfig&) override;
  void Describe(Fields&) override;

private:
  std::shared_ptr<UIAnimationConfig> Copy() const override { return std::make_shared<UIRotateAnimationConfig>(*this); }
  // Turned from a rotation into angles, as From and To are angles too.
  Vec3 GetValueFromAnchor(const Transform& anchor) const override { return ToAngles(anchor.LocalRotation()); }
  // Handed to the animated property by UIRotateAnimation, and therefore marked as a change like
  // the other settings.
  engine::RotateMode m_rotateMode = engine::RotateMode::Fast;
};

// Adds no settings of its own, so the inherited CopyFrom and Describe are enough.
class UIScaleAnimationConfig : public UIAnimationConfigOf<Vec3, Transform> {
public:
  const char* AnimationTypeId() const override { return UIAnimationTypeId::Scale; }

private:
  std::shared_ptr<UIAnimationConfig> Copy() const override { return std::make_shared<UIScaleAnimationConfig>(*this); }
  Vec3 GetValueFromAnchor(const Transform& anchor) const override { return anchor.LocalScale(); }
};

// Anchors must be a RectTransform here, as the size is read from its SizeDelta.
class UISizeAnimationConfig : public UIAnimationConfigOf<Vec2, RectTransform> {
public:
  const char* AnimationTypeId() const override { return UIAnimationTypeId::Size; }

private:
  std::shared_ptr<UIAnimationConfig> Copy() const override { return std::make_shared<UISizeAnimationConfig>(*this); }
  Vec2 GetValueFromAnchor(const RectTransform& anchor) const override { return anchor.SizeDelta(); }
};

// Its value is a single number, the alpha, so its anchors are of type CanvasGroup.
class UIFadeAnimationConfig : public UIAnimationConfigOf<float, CanvasGroup> {
public:
  const char* AnimationTypeId() const override { return UIAnimationTypeId::Fade; }

private:
  std::shared_ptr<UIAnimationConfig> Copy() const override { return std::make_shared<UIFadeAnimationConfig>(*this); }
  float GetValueFromAnchor(const CanvasGroup& anchor) const override { return anchor.alpha; }
};

// Derives from the plain config, as a wait has no end values. Copying between it and another kind
// carries over just timing and easing.
class UIIdleAnimationConfig : public UIAnimationConfig {
public:
  const char* AnimationTypeId() const override { return UIAnimationTypeId::Idle; }

private:
  std::shared_ptr<UIAnimationConfig> Copy() const override { return std::make_shared<UIIdleAnimationConfig>(*this); }
};

// ---- The kinds

class UIMoveAnimation : public UIValueAnimation<UIMoveAnimationConfig, Vec3> {  // its values are offsets
public:
  // Overridden because the shared one would take From and To as places, not as offsets.
  Ptr<Tween> CreateTween(UIAnimator& target, UIAnimationSequenceType type) override;

private:
  // The inherited save and restore use this too, so they work on the anchored position of a
  // rectangle even when the tween moves it towards an anchor.
  Property<Vec3> Animated(UIAnimator& target) override;
};

class UIRotateAnimation : public UIValueAnimation<UIRotateAnimationConfig, Vec3> {
  Property<Vec3> Animated(UIAnimator& target) override;
  // With From at 30 degrees and To at 0, a loop turns from the present angle to 30 and doesn't
  // read To.
  Vec3 LoopEnd() override { return Config().GetFromValueFromAnchorOrConfig(); }  // other than all the rest
};

class UIScaleAnimation : public UIValueAnimation<UIScaleAnimationConfig, Vec3> {
  Property<Vec3> Animated(UIAnimator& target) override;
};

class UISizeAnimation : public UIValueAnimation<UISizeAnimationConfig, Vec2> {
  Property<Vec2> Animated(UIAnimator& target) override;
};

class UIFadeAnimation : public UIValueAnimation<UIFadeAnimationConfig, float> {
  Property<float> Animated(UIAnimator& target) override;
};

// Keeps the empty save and restore of UIAnimation, since it changes nothing on the target.
class UIIdleAnimation : public UIAnimationOf<UIIdleAnimationConfig> {  // a pure wait
public:
  Ptr<Tween> CreateTween(UIAnimator& target, UIAnimationSequenceType type) override;
};

struct UIAnimationFactory {
  static Ptr<UIAnimation> CreateFromConfig(const UIAnimationConfig&);  // with a copy of it
};

}  // namespace game

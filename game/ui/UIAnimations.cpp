/*
 * Ties the kinds of animation to the properties they move and builds an animation from a config of
 * unknown kind. For most kinds Animated is enough and the shared CreateTween does the rest; a move
 * builds its own tween, as its values are offsets, and an idle one just waits. The factory tries
 * the kinds in turn and copies the config into the first that fits.
 */
#include "game/ui/UIAnimations.h"

#include "engine/base/Format.h"
#include "game/ui/UIAnimator.h"

namespace game {

void UIRotateAnimationConfig::CopyFrom(const UIAnimationConfig& other) {
  UIAnimationConfigOf::CopyFrom(other);
  // The base has already copied the values. The mode exists in rotate configs alone, so a copy
  // from another kind leaves it as it was.
  if (const auto* same = dynamic_cast<const UIRotateAnimationConfig*>(&other)) m_rotateMode = same->m_rotateMode;
}

void UIRotateAnimationConfig::Describe(Fields& fields) {
  UIAnimationConfigOf::Describe(fields);
  fields("RotateMode", m_rotateMode);
}

Ptr<Tween> UIMoveAnimation::CreateTween(UIAnimator& target, UIAnimationSequenceType type) {
  const bool isShow = type == UIAnimationSequenceType::Show;
  TweenOptions options = Options(type);
  // Values count from the present place: at (10, 20) a hide with To (0, -50) ends at (10, -30),
  // and a show with From (0, -50) begins there and ends at (10, 20).
  options.relative = true;
  Property<Vec3> moved = Animated(target);
  Vec3 offset = isShow ? Config().From() : Config().To();
  // With an anchor in use, the distance to it becomes the offset: an object at x 100 and an anchor
  // at x 40 give -60. That distance is measured by Position, so the tween must move that property
  // too. If the anchor is missing, the offset of the config stays.
  if (const Ref<Transform>& anchor = isShow ? Config().FromAnchor() : Config().ToAnchor(); Config().UseAnchor() && anchor) {
    moved = PositionOf(*target.transform);
    offset = anchor->Position() - target.transform->Position();
  }
  return isShow ? Tween::From(moved, offset, Config().Duration(), options) : Tween::To(moved, offset, Config().Duration(), options);
}

Property<Vec3> UIMoveAnimation::Animated(UIAnimator& target) {
  // In a rectangle just x and y move: z reads as 0 and is dropped on writing. Other objects have
  // no anchored position and use their local one.
  const Ref<RectTransform> rectangle = target.transform.As<RectTransform>();
  if (!rectangle) return LocalPositionOf(*target.transform);
  // From its anchors, so that the place that it remembers is still right when the window has changed.
  return {rectangle, [rectangle] { return Vec3(rectangle->AnchoredPosition(), 0); },
          [rectangle](const Vec3& place) { rectangle->SetAnchoredPosition(Vec2(place)); }};
}
Property<Vec3> UIRotateAnimation::Animated(UIAnimator& target) { return AnglesOf(*target.transform, Config().RotateMode()); }
Property<Vec3> UIScaleAnimation::Animated(UIAnimator& target) { return ScaleOf(*target.transform); }
Property<Vec2> UISizeAnimation::Animated(UIAnimator& target) {
  return PropertyOf(target.Rectangle(), &RectTransform::SizeDelta, &RectTransform::SetSizeDelta);
}
Property<float> UIFadeAnimation::Animated(UIAnimator& target) { return PropertyOf(target.CanvasGroup(), &CanvasGroup::alpha); }

Ptr<Tween> UIIdleAnimation::CreateTween(UIAnimator&, UIAnimationSequenceType type) {
  // Moves no property, but takes up its duration, so it can lengthen a sequence or space out its
  // loops.
  return Tween::Wait(Config().Duration(), Options(type));
}

template <class TAnimation> static Ptr<UIAnimation> CreateIfFitting(const UIAnimationConfig& config) {
  const Ptr<TAnimation> animation = Make<TAnimation>();
  using TConfig = std::remove_reference_t<decltype(animation->Config())>;
  // Tells the kind by the class of the config, not by its id text. A config that doesn't fit gives
  // null and lets the next kind try.
  const auto* fitting = dynamic_cast<const TConfig*>(&config);
  if (!fitting) return nullptr;
  animation->SetConfig(*fitting);
  return animation;
}

Ptr<UIAnimation> UIAnimationFactory::CreateFromConfig(const UIAnimationConfig& config) {
  // A new kind must be entered here, and in MakeConfig if presets are to hold it.
  for (const auto create : {CreateIfFitting<UIMoveAnimation>, CreateIfFitting<UIRotateAnimation>, CreateIfFitting<UIScaleAnimation>,
                            CreateIfFitting<UISizeAnimation>, CreateIfFitting<UIFadeAnimation>, CreateIfFitting<UIIdleAnimation>})
    if (Ptr<UIAnimation> animation = create(config)) return animation;
  throw Error(Format("Unknown {0} type: {1}", "UIAnimationConfig", config.AnimationTypeId()));
}

}  // namespace game

/*
 * Holds the timing, easing and end values of an animation and notes when a setter changed them.
 * Setters go through Set, which raises Dirty; the sequence code reads that flag to decide on a
 * rebuild and clears it then. UIAnimationConfigOf adds the two end values, which are fixed ones
 * or, with UseAnchor on, come from other objects through the kind's GetValueFromAnchor.
 */
#pragma once
#include <memory>

#include "engine/motion/Tween.h"

namespace game {
using namespace engine;

enum class UIAnimationEasingType { Ease, AnimationCurve };

// Written into saved presets and compared again on reading, so a changed word makes older presets
// unreadable.
struct UIAnimationTypeId {
  static constexpr const char *Move = "Move", *Scale = "Scale", *Rotate = "Rotate", *Size = "Size", *Fade = "Fade", *Idle = "Idle";
};

// When and how an animation moves. What changes it marks it, so that its sequence is built anew.
class UIAnimationConfig {
public:
  // True at first, so a new config counts as changed until a sequence has been built from it.
  bool Dirty = true;
  virtual ~UIAnimationConfig() = default;
  virtual const char* AnimationTypeId() const = 0;
  std::shared_ptr<UIAnimationConfig> Clone() const;
  virtual void CopyFrom(const UIAnimationConfig&);  // what both kinds have
  virtual void SwapFromToValues();                  // a show becomes a hide

  float Delay() const { return m_delay; }  // from the start of the sequence
  void SetDelay(float seconds) { Set(m_delay, seconds); }
  float Duration() const { return m_duration; }  // of one loop
  void SetDuration(float seconds) { Set(m_duration, seconds); }
  int Loops() const { return m_loops; }  // in a loop sequence; -1: without end
  void SetLoops(int loops) { Set(m_loops, loops); }
  // The engine prefix is needed, as inside the class this method's name hides the type.
  engine::LoopType LoopType() const { return m_loopType; }
  void SetLoopType(engine::LoopType type) { Set(m_loopType, type); }
  UIAnimationEasingType EasingType() const { return m_easingType; }
  void SetEasingType(UIAnimationEasingType type) { Set(m_easingType, type); }
  Ease EaseCurve() const { return m_easeCurve; }
  void SetEaseCurve(Ease ease) { Set(m_easeCurve, ease); }
  const Curve& AnimationCurve() const { return m_animationCurve; }
  void SetAnimationCurve(Curve curve) { Set(m_animationCurve, std::move(curve)); }
  // The named ease or the curve, by EasingType; setting a curve alone doesn't switch to it.
  Easing EasingInUse() const;
  virtual void Describe(Fields&);

protected:
  // The identity wrapper keeps the value out of deduction, so T comes from the field alone and the
  // argument converts to it. Setting an equal value marks the config as well.
  template <class T> void Set(T& field, std::type_identity_t<T> value) {
    field = std::move(value);
    Dirty = true;
  }

private:
  // A kind copies itself as its full type, which the base can't know; Clone then sets the flag.
  virtual std::shared_ptr<UIAnimationConfig> Copy() const = 0;
  float m_delay = 0, m_duration = 0.25f;
  int m_loops = -1;
  engine::LoopType m_loopType = engine::LoopType::Yoyo;
  UIAnimationEasingType m_easingType = UIAnimationEasingType::Ease;
  Ease m_easeCurve = Ease::Linear;
  Curve m_animationCurve = Curve::Linear(0, 0, 1, 1);
};

// Defined in the source file, so that the template below can log without this header taking in the
// logger.
void ReportMissingAnchor(const char* text);

// With the values between which it moves, given as such or by objects that have them.
template <class TValue, class TAnchor> class UIAnimationConfigOf : public UIAnimationConfig {
public:
  TValue OriginalValue{};
  const TValue& From() const { return m_from; }  // where a show begins
  void SetFrom(TValue value) { Set(m_from, value); }
  const TValue& To() const { return m_to; }  // where a hide ends, and a loop turns back
  void SetTo(TValue value) { Set(m_to, value); }
  bool UseAnchor() const { return m_useAnchor; }
  void SetUseAnchor(bool use) { Set(m_useAnchor, use); }
  const Ref<TAnchor>& FromAnchor() const { return m_fromAnchor; }
  void SetFromAnchor(Ref<TAnchor> anchor) { Set(m_fromAnchor, std::move(anchor)); }
  const Ref<TAnchor>& ToAnchor() const { return m_toAnchor; }
  void SetToAnchor(Ref<TAnchor> anchor) { Set(m_toAnchor, std::move(anchor)); }

  // For a fade with From 0.2 and an anchor whose alpha is 0.5, this gives 0.5 when UseAnchor is on
  // and 0.2 when it is off.
  TValue GetFromValueFromAnchorOrConfig() const {
    return FromAnchorOr(m_from, m_fromAnchor, "Attempting to obtain From value from the FromAnchor, but it is null.");
  }
  TValue GetToValueFromAnchorOrConfig() const {
    return FromAnchorOr(m_to, m_toAnchor, "Attempting to obtain To value from the ToAnchor, but it is null.");
  }

  void CopyFrom(const UIAnimationConfig& other) override {
    // Timing and easing belong to the shared base, so they are copied even if the cast below
    // fails.
    UIAnimationConfig::CopyFrom(other);
    // Succeeds for configs with the same value and anchor types, even of another kind: a move can
    // take the values of a scale, while a fade given to a move brings just its timing and easing.
    const auto* same = dynamic_cast<const UIAnimationConfigOf*>(&other);
    if (!same) return;
    m_from = same->m_from;
    m_to = same->m_to;
    m_useAnchor = same->m_useAnchor;
    m_fromAnchor = same->m_fromAnchor;
    m_toAnchor = same->m_toAnchor;
  }
  void SwapFromToValues() override {
    UIAnimationConfig::SwapFromToValues();
    std::swap(m_from, m_to);
    std::swap(m_fromAnchor, m_toAnchor);
  }
  void Describe(Fields& fields) override {
    fields("From", m_from)("To", m_to)("UseAnchor", m_useAnchor)("FromAnchor", m_fromAnchor)("ToAnchor", m_toAnchor);
    UIAnimationConfig::Describe(fields);
    fields(NAMED(OriginalValue));
  }

private:
  virtual TValue GetValueFromAnchor(const TAnchor&) const = 0;
  TValue FromAnchorOr(const TValue& value, const Ref<TAnchor>& anchor, const char* missing) const {
    if (!m_useAnchor) return value;
    if (anchor) return GetValueFromAnchor(*anchor);
    // A missing anchor is reported, but the fixed value still lets the tween be built.
    ReportMissingAnchor(missing);
    return value;
  }
  TValue m_from{}, m_to{};
  bool m_useAnchor = false;
  Ref<TAnchor> m_fromAnchor, m_toAnchor;
};

}  // namespace game

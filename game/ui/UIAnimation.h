/*
 * Makes tweens that carry one property of an animator's object between its present value and a
 * configured one. UIAnimationOf adds the config of a kind, and UIValueAnimation reads and writes
 * the property through Animated, which the kind supplies. The value at rest must be saved before
 * tweens move it, since a restore writes back whatever was saved last.
 */
#pragma once
#include "game/ui/UIAnimationConfig.h"

namespace game {
using namespace engine;

class UIAnimator;

// The order matters: Options accepts the range from Show to Loop.
enum class UIAnimationSequenceType { Show, Hide, Loop };

// A change of one property of an animator's object: from somewhere when it is shown, to somewhere when it is hidden.
class UIAnimation : public Object {
public:
  virtual UIAnimationConfig& BaseConfig() = 0;
  virtual Ptr<Tween> CreateTween(UIAnimator& target, UIAnimationSequenceType type) = 0;  // paused
  virtual void SaveOriginalValue(UIAnimator&) {}
  virtual void RestoreOriginalValue(UIAnimator&) {}
  virtual bool HasOriginalValueChanged(UIAnimator&) { return false; }
  // Either flag counts, as the setters of a config mark just the config.
  bool Dirty() { return m_dirty || BaseConfig().Dirty; }
  // Writes both flags, or a cleared animation would still look dirty through the other one.
  void SetDirty(bool dirty) { m_dirty = BaseConfig().Dirty = dirty; }
  void Describe(Fields&) override;

protected:
  TweenOptions Options(UIAnimationSequenceType type);

private:
  bool m_dirty = false;
};

template <class TConfig> class UIAnimationOf : public UIAnimation {
public:
  UIAnimationConfig& BaseConfig() override { return m_config; }
  TConfig& Config() { return m_config; }
  void SetConfig(const TConfig& config) {
    m_config = config;
    // The copied config may come with its own flag off, so the mark is set after the copy.
    SetDirty(true);
  }

private:
  TConfig m_config;
};

template <class TConfig, class TValue> class UIValueAnimation : public UIAnimationOf<TConfig> {
public:
  TValue OriginalValue{};
  TValue GetValue(UIAnimator& target) { return Animated(target).get(); }
  void SetValue(UIAnimator& target, const TValue& value) { Animated(target).set(value); }
  void SaveOriginalValue(UIAnimator& target) override { OriginalValue = GetValue(target); }
  void RestoreOriginalValue(UIAnimator& target) override { SetValue(target, OriginalValue); }
  bool HasOriginalValueChanged(UIAnimator& target) override { return GetValue(target) != OriginalValue; }
  Ptr<Tween> CreateTween(UIAnimator& target, UIAnimationSequenceType type) override {
    const TConfig& config = this->Config();
    const TweenOptions options = this->Options(type);
    // A show runs from the configured value to the present one: with From 0 and an alpha of 1 it
    // fades in from 0 to 1. A hide runs from the present value to To.
    if (type == UIAnimationSequenceType::Show)
      return Tween::From(Animated(target), config.GetFromValueFromAnchorOrConfig(), config.Duration(), options);
    return Tween::To(Animated(target), type == UIAnimationSequenceType::Loop ? LoopEnd() : config.GetToValueFromAnchorOrConfig(),
                     config.Duration(), options);
  }

private:
  virtual Property<TValue> Animated(UIAnimator&) = 0;
  // Where a loop turns; virtual because a kind may use another end than a hide does.
  virtual TValue LoopEnd() { return this->Config().GetToValueFromAnchorOrConfig(); }
};

}  // namespace game

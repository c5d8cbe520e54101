/*
 * Turns a config into tween options for a show, hide or loop and refuses a sequence type outside
 * these.
 */
#include "game/ui/UIAnimation.h"

#include "engine/base/Format.h"

namespace game {

void UIAnimation::Describe(Fields& fields) { BaseConfig().Describe(fields); }

TweenOptions UIAnimation::Options(UIAnimationSequenceType type) {
  // Relies on the order of the enum, so a type added after Loop is refused until this range grows.
  if (type < UIAnimationSequenceType::Show || type > UIAnimationSequenceType::Loop)
    throw Error(Format("Animation sequence type {0} not implemented.", type));
  const UIAnimationConfig& config = BaseConfig();
  TweenOptions options{.ease = config.EasingInUse(), .paused = true};
  // Shows and hides keep the default loops, whatever the config says.
  if (type == UIAnimationSequenceType::Loop) {
    options.loops = config.Loops();
    options.loopType = config.LoopType();
  }
  return options;
}

}  // namespace game

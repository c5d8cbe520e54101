/*
 * Copies animation settings, picks the easing in use and mirrors an ease by its name when a show
 * is turned into a hide.
 */
#include "game/ui/UIAnimationConfig.h"

#include "game/ui/UIAnimationLogger.h"

namespace game {

std::shared_ptr<UIAnimationConfig> UIAnimationConfig::Clone() const {
  std::shared_ptr<UIAnimationConfig> clone = Copy();
  // No sequence has been built from the copy yet, whatever the flag of its source says.
  clone->Dirty = true;
  return clone;
}

void UIAnimationConfig::CopyFrom(const UIAnimationConfig& other) {
  *this = other;
  // The assignment above also took over the other's flag, so this must come after it.
  Dirty = true;
}

void UIAnimationConfig::SwapFromToValues() {
  if (m_easingType != UIAnimationEasingType::Ease) return;
  std::string name = EnumName(m_easeCurve);
  // InSine becomes OutSine and back. InOut also starts with In and must be excluded here, since it
  // is its own mirror; Linear matches neither and stays.
  if (name.starts_with("In") && !name.starts_with("InOut"))
    name.replace(0, 2, "Out");
  else if (name.starts_with("Out"))
    name.replace(0, 3, "In");
  else
    return;
  if (TryParseEnum(name, m_easeCurve)) Dirty = true;
}

Easing UIAnimationConfig::EasingInUse() const {
  if (m_easingType == UIAnimationEasingType::AnimationCurve) return m_animationCurve;
  return m_easeCurve;
}

void UIAnimationConfig::Describe(Fields& fields) {
  fields("Duration", m_duration)("Delay", m_delay)("EaseCurve", m_easeCurve)("EasingType", m_easingType);
  fields("AnimationCurve", m_animationCurve)("Loops", m_loops)("LoopType", m_loopType);
}

void ReportMissingAnchor(const char* text) { UIAnimationLogger::LogError(text); }

}  // namespace game

#include "game/ui/ZorbelPressable.h"

namespace game {

void ZorbelPressable::OnPointerDown(PointerEvent&) {
  if (!ZorbelEnabled || (m_zorbelButton && !m_zorbelButton->IsInteractable())) return;
  // Taken anew for each press: when the object was made, it may have been on its way in.
  if (!m_isPressed && !(m_tween && m_tween->IsPlaying())) m_startScale = Target().LocalScale();
  m_isPressed = true;
  TweenTo(m_startScale * shrinkAnimScale, shrinkAnimDuration, Ease::Linear);
}

void ZorbelPressable::OnPointerUp(PointerEvent&) {  // also when the button has been switched off meanwhile
  if (std::exchange(m_isPressed, false)) TweenTo(m_startScale, returnAnimDuration, returnAnimEase);
}

void ZorbelPressable::TweenTo(Vec3 scale, float seconds, Easing ease) {
  if (m_tween) m_tween->Kill();
  m_tween = Tween::To(ScaleOf(Target()), scale, seconds, {.ease = std::move(ease), .clock = Clock::Unscaled});
}

void ZorbelPressable::OnDisabled() {
  const bool isAway = m_isPressed || (m_tween && m_tween->IsPlaying());
  if (m_tween) m_tween->Kill();
  if (isAway) Target().SetLocalScale(m_startScale);
  m_isPressed = false;
}

void ZorbelPressable::Describe(Fields& fields) {
  fields(NAMED(shrinkAnimScale))(NAMED(shrinkAnimDuration))(NAMED(returnAnimDuration))(NAMED(returnAnimEase));
}

}  // namespace game

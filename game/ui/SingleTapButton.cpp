#include "game/ui/SingleTapButton.h"

#include "engine/base/Time.h"

namespace game {

static constexpr double Pause = 0.5;  // seconds: by then the player has seen what he bought

void SingleTapButton::OnPointerClick(PointerEvent& event) {
  if (Time::unscaledNow - m_lastTap < Pause) return;
  m_lastTap = Time::unscaledNow;
  Button::OnPointerClick(event);
}

}  // namespace game

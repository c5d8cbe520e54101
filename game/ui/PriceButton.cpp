#include "game/ui/PriceButton.h"

#include <utility>

#include "engine/base/Time.h"

namespace game {

static constexpr double Pause = 0.5;  // seconds: by then the player has seen what he bought

void PriceButton::OnPointerClick(PointerEvent& event) {
  const double last = std::exchange(m_lastTap, Time::unscaledNow);
  if (m_lastTap - last >= Pause) Button::OnPointerClick(event);
}

}  // namespace game

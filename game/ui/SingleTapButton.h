#pragma once
#include "engine/ui/Button.h"

namespace game {
using namespace engine;

// A tap that follows another one at once does nothing: nobody pays twice by a double tap, or answers the next question of the same
// button unread.
class SingleTapButton : public Button {
public:
  void OnPointerClick(PointerEvent&) override;

private:
  double m_lastTap = -1;
};

}  // namespace game

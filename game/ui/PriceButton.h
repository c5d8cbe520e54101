#pragma once
#include "engine/ui/Button.h"

namespace game {
using namespace engine;

// A button that costs something, be it only what one refuses. A tap that follows another one at once does nothing: nobody pays twice by
// a double tap.
class PriceButton : public Button {
public:
  void OnPointerClick(PointerEvent&) override;

private:
  double m_lastTap = -1;
};

}  // namespace game

#pragma once
#include "engine/base/Event.h"

namespace game {
using namespace engine;

// Whether the player lets the device shake.
struct HapticFeedbackSwitch {
  static bool Enabled();
  static void SetEnabled(bool);
  static Event<bool>& onSwitch();
};

}  // namespace game

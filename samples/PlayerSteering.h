#pragma once
#include "samples/Hole.h"

namespace samples {

// The joystick, or the arrow keys.
class PlayerSteering : public Component {
public:
  void OnPhysicsStep() override;
};

}  // namespace samples

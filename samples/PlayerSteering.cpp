/*
 * Adds stick and arrow keys into one direction and steers the hole with it each physics step.
 */
#include "samples/PlayerSteering.h"

#include "engine/device/Input.h"

namespace samples {

void PlayerSteering::OnPhysicsStep() {
  Vec2 direction = Input::axes;
  direction.x += float(Input::IsHeld(Key::Right)) - float(Input::IsHeld(Key::Left));
  direction.y += float(Input::IsHeld(Key::Up)) - float(Input::IsHeld(Key::Down));
  // Only lengths above 1 are cut: (1, 1) becomes about (0.71, 0.71), while (0.3, 0.4) stays.
  Get<Hole>()->Steer(direction / std::max(1.f, glm::length(direction)));
}

}  // namespace samples

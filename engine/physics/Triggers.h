#pragma once

namespace engine {

class PhysicsWorld;

// Finds what lies in the triggers after a step, then tells their listeners what has changed.
void TellTriggers(PhysicsWorld&);

}  // namespace engine

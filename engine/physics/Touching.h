#pragma once
#include <functional>
#include <vector>

#include "engine/physics/BulletTypes.h"

namespace engine {

class PhysicsWorld;
class SimulatedCollider;

// All wanted colliders that the shape touches at that place, in no order.
std::vector<SimulatedCollider*> FindTouching(PhysicsWorld&, const btCollisionShape&, const btTransform& place,
                                             const std::function<bool(const SimulatedCollider&)>& isWanted);

}  // namespace engine

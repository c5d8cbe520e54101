#pragma once
#include "engine/physics/BulletTypes.h"

namespace engine {

class Collider;

// Decides how two colliders rub and bounce where they touch.
void MixSurfaces(btManifoldPoint&, const Collider& a, const btCollisionObject& objectOfA, const Collider& b,
                 const btCollisionObject& objectOfB);

}  // namespace engine

#pragma once
#include "engine/physics/Collider.h"

namespace game {
using namespace engine;

class FallingObject;

struct TagUtils {
  static bool HasFallingObjectTag(const SceneObject&);
  static bool HasFallingObjectTag(const Collider& collider) { return HasFallingObjectTag(*collider.object); }
  static const char* GetFallingObjectDefaultTag(const FallingObject&);  // people's, that of what won't flee, or the common one
};

}  // namespace game

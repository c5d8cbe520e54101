#pragma once
#include "engine/base/Vectors.h"

namespace game {

class Hole;

bool IsHidden(engine::Vec3 place, const Hole&);  // by something too big for the hole, which stands there or before it

}  // namespace game

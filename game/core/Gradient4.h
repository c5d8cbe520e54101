#pragma once
#include "engine/base/Fields.h"
#include "engine/base/Vectors.h"

namespace game {
using namespace engine;

// A colour for each corner, and all between them.
struct Gradient4 {
  Color TopLeft{1, 0, 0}, TopRight{0, 1, 0}, BottomLeft{0, 0, 1}, BottomRight{0, 0, 0};
  Color Evaluate(Vec2 coord) const;  // (0, 0) is the bottom left
  void Describe(Fields& fields) {
    fields("m_topLeft", TopLeft)("m_topRight", TopRight)("m_bottomLeft", BottomLeft)("m_bottomRight", BottomRight);
  }
};

}  // namespace game

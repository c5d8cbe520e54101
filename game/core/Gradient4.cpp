/*
 * Blends four corner colours, first along x and then along y.
 */
#include "game/core/Gradient4.h"

#include <algorithm>

namespace game {

Color Gradient4::Evaluate(Vec2 coord) const {
  // Points outside get the colour of the nearest edge.
  const float x = std::clamp(coord.x, 0.f, 1.f), y = std::clamp(coord.y, 0.f, 1.f);
  const Color top = TopLeft + (TopRight - TopLeft) * x;
  const Color bottom = BottomLeft + (BottomRight - BottomLeft) * x;
  // y counts upwards, so 1 leaves the top colour.
  return top + (bottom - top) * (1 - y);
}

}  // namespace game

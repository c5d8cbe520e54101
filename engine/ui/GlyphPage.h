#pragma once
#include <vector>

#include "engine/ui/DistanceField.h"

namespace engine {

struct Glyph {  // a picture on the page
  Rect place;   // around the pen, in shares of the font size; without width: there is nothing to see
  Rect uv;
};

// All letters that texts show, on one texture. They are kept as distance fields, so one picture serves every size, outline and
// weight: 0.5 is the letter's edge, more is inside.
struct GlyphPage {
  static constexpr int Em = 48, Spread = 10;  // pixels: of a letter's size, and around it until the field is 0

  static unsigned Handle();            // OpenGL's name for it, with all that has been added
  static float Edge(float thickness);  // where the field has its edge for a letter that is thicker by that share of the font size
  static Glyph Add(const std::vector<OutlineEdge>& outline);  // around the pen, in pixels
};

}  // namespace engine

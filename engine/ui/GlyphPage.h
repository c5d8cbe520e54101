#pragma once

namespace engine {

// All glyphs that texts show, as distance fields: above 0.5 is inside, a step of 1 / 16 is a pixel of a glyph 48 high.
struct GlyphPage {
  static unsigned Handle();  // OpenGL's name for it, with all that has been asked for so far
};

}  // namespace engine

#pragma once
#include <string>
#include <unordered_map>

#include "engine/ui/GlyphPage.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// The letters of one font file.
class FontFace {
public:
  FontFace(const std::string& file, int index);  // throws when it can't be read
  ~FontFace();
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;
  bool Has(char32_t character) const;
  const Glyph& Get(unsigned glyph);  // by the file's own number
  hb_font_t* Shaper() const { return m_shaper; }
  float Ascent() const, Descent() const;  // of a line, in shares of the font size

private:
  FT_FaceRec_* m_face = nullptr;
  hb_font_t* m_shaper = nullptr;
  std::unordered_map<unsigned, Glyph> m_glyphs;
};

}  // namespace engine

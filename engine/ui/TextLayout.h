#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/RichText.h"

struct hb_buffer_t;

namespace engine {

class Font;
class FontFace;
struct Glyph;

// A text's letters one after another, ready to be broken into lines. Lengths are in the text's own units.
class TextLayout {
public:
  struct Letter {
    char32_t code = 0;
    int style = 0;
    FontFace* face = nullptr;  // none: a picture
    unsigned glyph = 0;        // 0: joined to the letter before
    float size = 0, thickness = 0, thickestOutline = 0;
    float advance = 0;  // to the next letter
    Vec2 offset{0};     // of its picture from the pen
  };
  struct Line {
    size_t begin = 0, end = 0;
    float width = 0, size = 0;  // without spaces at its end; its largest font size
  };
  struct Lines {
    std::vector<Line> lines;
    Vec2 size{0};
    bool cutsWords = false;  // one was wider than the lines
  };

  TextLayout() = default;
  TextLayout(std::string_view text, const RichText::Style& plain, const Font& font, const std::string& language);
  const std::vector<Letter>& Letters() const { return m_letters; }
  const RichText::Style& StyleOf(const Letter& letter) const { return m_styles[letter.style]; }
  Lines Break(float width) const;
  float Ascent() const { return m_ascent; }
  float Descent() const { return m_descent; }

private:
  void ChooseFaces(const Font&, const std::string& language);
  void Shape();
  void ShapeRun(hb_buffer_t*, const std::vector<uint32_t>& codes, size_t begin, size_t end);
  enum class BreakPlace : char { None, InPhrase, BetweenPhrases };
  const std::vector<BreakPlace>& BreakPlaces() const;
  Line MakeLine(size_t begin, size_t end) const;

  std::vector<Letter> m_letters;
  std::vector<RichText::Style> m_styles;
  float m_ascent = 0, m_descent = 0, m_width = 0;  // width: of all in one line
  mutable std::vector<BreakPlace> m_breakPlaces;   // where a line may begin; made when it is first needed
};

}  // namespace engine

#include "engine/ui/TextLayout.h"

#include <hb.h>
#include <unicode/brkiter.h>

#include <algorithm>
#include <array>
#include <memory>

#include "engine/ui/Font.h"
#include "engine/ui/FontFace.h"
#include "engine/ui/TextSprites.h"

namespace engine {

static constexpr float BoldThickness = 0.01f;  // the faces are bold already

TextLayout::TextLayout(std::string_view text, const RichText::Style& plain, const Font& font, const std::string& language) {
  RichText rich = RichText::Read(text, plain);
  m_styles = std::move(rich.styles);
  m_letters.reserve(rich.characters.size());
  for (const RichText::Character& character : rich.characters) m_letters.push_back({.code = character.code, .style = character.style});
  m_ascent = font.faces[0].letters->Ascent();
  m_descent = font.faces[0].letters->Descent();
  ChooseFaces(font, language);
  Shape();
  for (const Letter& letter : m_letters) m_width += letter.advance;
}

void TextLayout::ChooseFaces(const Font& font, const std::string& language) {
  const std::span<const int> order = font.Order(language);
  const Font::Face* face = &font.faces[order[0]];
  for (Letter& letter : m_letters) {
    const RichText::Style& style = StyleOf(letter);
    letter.size = style.size;
    if (!style.sprite.empty()) {
      letter.advance = style.size * TextSprites::Width(style.sprite);
      continue;
    }
    if (letter.code > ' ') face = &font.FaceFor(letter.code, order);  // a space goes with the letter before
    const bool isWide = Font::IsWide(letter.code);
    if (isWide) letter.size *= font.wideSize;
    letter.face = face->letters.get();
    letter.thickness = face->weight + (style.bold ? BoldThickness : 0);
    letter.thickestOutline = isWide ? font.wideOutline : 1;
  }
}

// ---- Letters to glyphs

void TextLayout::Shape() {
  static hb_buffer_t* const s_buffer = hb_buffer_create();
  std::vector<uint32_t> codes;
  for (const Letter& letter : m_letters) codes.push_back(letter.code);
  for (size_t begin = 0, end; begin < m_letters.size(); begin = end) {
    const Letter& first = m_letters[begin];
    auto isOther = [&](const Letter& letter) { return letter.face != first.face || letter.size != first.size; };
    end = std::find_if(m_letters.begin() + begin, m_letters.end(), isOther) - m_letters.begin();
    if (first.face) ShapeRun(s_buffer, codes, begin, end);
  }
}

void TextLayout::ShapeRun(hb_buffer_t* buffer, const std::vector<uint32_t>& codes, size_t begin, size_t end) {
  // Effects want a glyph for each letter, so none may flow together.
  static constexpr std::array<hb_feature_t, 2> Features = {
      {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END}, {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}}};
  hb_buffer_clear_contents(buffer);
  hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
  hb_buffer_add_utf32(buffer, codes.data(), int(codes.size()), unsigned(begin), int(end - begin));
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(m_letters[begin].face->Shaper(), buffer, Features.data(), Features.size());

  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  const float unit = m_letters[begin].size / GlyphPage::Em / 64;
  for (unsigned i = 0; i < count; ++i) {
    Letter& letter = m_letters[glyphs[i].cluster];  // a text in UTF-32 has the letter's index there
    if (letter.code == '\n') continue;
    if (!letter.glyph) letter.offset = Vec2(positions[i].x_offset, positions[i].y_offset) * unit;
    if (!letter.glyph) letter.glyph = glyphs[i].codepoint;
    letter.advance += float(positions[i].x_advance) * unit;
  }
}

// ---- Lines

static std::unique_ptr<icu::BreakIterator> LineBreaks(const char* rules) {
  UErrorCode error = U_ZERO_ERROR;
  return std::unique_ptr<icu::BreakIterator>(icu::BreakIterator::createLineInstance(icu::Locale(rules), error));
}

const std::vector<TextLayout::BreakPlace>& TextLayout::BreakPlaces() const {
  if (!m_breakPlaces.empty()) return m_breakPlaces;
  // By phrases, Japanese and Chinese words stay whole. All else breaks alike.
  static const auto s_anywhere = LineBreaks("ja"), s_betweenPhrases = LineBreaks("ja@lw=phrase");
  icu::UnicodeString text;
  std::vector<size_t> letterAt;  // where each of its units belongs
  for (size_t i = 0; i < m_letters.size(); ++i) {
    text.append(UChar32(m_letters[i].code));
    letterAt.resize(text.length(), i);
  }
  m_breakPlaces.resize(m_letters.size());
  const auto mark = [&](icu::BreakIterator* breaks, BreakPlace kind) {
    if (!breaks) return;
    breaks->setText(text);
    for (int place = breaks->first(); place >= 0 && place < text.length(); place = breaks->next()) m_breakPlaces[letterAt[place]] = kind;
  };
  mark(s_anywhere.get(), BreakPlace::InPhrase);
  mark(s_betweenPhrases.get(), BreakPlace::BetweenPhrases);
  return m_breakPlaces;
}

TextLayout::Line TextLayout::MakeLine(size_t begin, size_t end) const {
  Line line{begin, end};
  for (size_t i = begin; i < end; ++i) line.width += m_letters[i].advance;
  while (end > begin && m_letters[end - 1].code == ' ') line.width -= m_letters[--end].advance;
  for (size_t i = begin; i < end; ++i) line.size = std::max(line.size, StyleOf(m_letters[i]).size);
  if (line.size == 0) line.size = begin < m_letters.size() ? StyleOf(m_letters[begin]).size : m_styles[0].size;  // an empty one
  return line;
}

TextLayout::Lines TextLayout::Break(float width) const {
  Lines result;
  if (m_letters.empty()) return result;
  const bool fits = m_width <= width;
  size_t begin = 0, chance = 0, inPhrase = 0;  // of the line; where the next one may begin, and where it may if there is no chance
  float used = 0;
  auto end = [&](size_t place, size_t next) {
    result.lines.push_back(MakeLine(begin, place));
    begin = chance = inPhrase = next;
    used = 0;
  };
  for (size_t i = 0; i < m_letters.size(); ++i) {
    const Letter& letter = m_letters[i];
    if (letter.code == '\n') {
      end(i, i + 1);
      continue;
    }
    const bool isAfterHyphen = i > begin && m_letters[i - 1].code == '-';  // only a word too long for a line is parted there
    const BreakPlace place = !fits && i > begin ? BreakPlaces()[i] : BreakPlace::None;
    if (place == BreakPlace::BetweenPhrases && !(isAfterHyphen && chance > begin)) chance = i;
    if (place == BreakPlace::InPhrase) inPhrase = i;
    const bool isOver = !fits && i > begin && letter.code != ' ' && used + letter.advance > width + 0.01f;
    if (!isOver) {
      used += letter.advance;
      continue;
    }
    if (chance == begin) result.cutsWords = true;
    const size_t next = chance > begin ? chance : inPhrase > begin ? inPhrase : i;
    end(next, next);
    i = next - 1;  // the next line may part a word where this one didn't
  }
  end(m_letters.size(), m_letters.size());
  for (const Line& line : result.lines) {
    result.size.x = std::max(result.size.x, line.width);
    result.size.y += line.size * (m_ascent + m_descent);
  }
  return result;
}

}  // namespace engine

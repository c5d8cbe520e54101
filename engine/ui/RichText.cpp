#include "engine/ui/RichText.h"

#include <unicode/utf8.h>

#include <algorithm>
#include <array>

#include "engine/base/Number.h"

namespace engine {

static char32_t TakeCharacter(std::string_view& text) {
  int32_t length = 0;
  UChar32 character = 0;
  U8_NEXT_OR_FFFD(text.data(), length, int32_t(text.size()), character);
  text.remove_prefix(length);
  return char32_t(character);
}

// ---- Tags

static std::optional<Color> ReadColor(std::string_view text) {
  static constexpr std::pair<std::string_view, const char*> Names[] = {
      {"red", "#FF0000"},    {"green", "#008000"}, {"blue", "#0000FF"},   {"yellow", "#FFEB04"}, {"white", "#FFFFFF"},
      {"black", "#000000"},  {"grey", "#808080"},  {"gray", "#808080"},   {"cyan", "#00FFFF"},   {"magenta", "#FF00FF"},
      {"orange", "#FF8000"}, {"pink", "#FFC0CB"},  {"purple", "#A020F0"}, {"lime", "#00FF00"}};
  for (const auto& [name, html] : Names)
    if (name == text) text = html;
  Color color;
  if (!Color::TryParse(text, color)) return {};
  return color;
}

static std::optional<float> ReadSize(std::string_view text, float whole) {
  const bool isShare = text.ends_with('%');
  if (isShare) text.remove_suffix(1);
  float number = 0;
  if (!TryReadNumber(text, number)) return {};
  return std::clamp(isShare ? whole * number / 100 : number, 1.f, 1000.f);
}

static std::optional<int> ReadColumn(std::string_view text) {
  constexpr std::array<std::string_view, 3> Columns = {"left", "center", "right"};
  const auto found = std::find(Columns.begin(), Columns.end(), text);
  if (found == Columns.end()) return {};
  return int(found - Columns.begin());
}

namespace {
struct Tag {  // <name=value>
  std::string_view name, value;
};
}  // namespace

static Tag Split(std::string_view inside) {
  const size_t equals = inside.find('=');
  if (equals == inside.npos) return {inside, {}};
  std::string_view value = inside.substr(equals + 1);
  if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
  return {inside.substr(0, equals), value};
}

namespace {
class Reader {
public:
  Reader(RichText& result, const RichText::Style& plain) : m_result(result) { m_result.styles = {plain}; }

  void Read(std::string_view text) {
    while (!text.empty()) {
      const size_t end = text[0] == '<' ? text.substr(0, LongestTag).find('>') : text.npos;
      if (end != text.npos && Obey(Split(text.substr(1, end - 1))))
        text.remove_prefix(end + 1);
      else
        Add(TakeCharacter(text));
    }
  }

private:
  static constexpr size_t LongestTag = 256;
  struct Opened {
    std::string name;
    int styleBefore;
  };

  bool Obey(const Tag& tag) {  // false: it is none, and shows as text
    if (tag.name.starts_with('/')) return tag.value.empty() && Close(tag.name.substr(1));
    RichText::Style style = m_result.styles[m_style];
    if (tag.name == "sprite" && !tag.value.empty()) return AddPicture(style, tag.value);
    if (!Change(style, tag)) return false;
    m_opened.push_back({std::string(tag.name), m_style});
    Use(style);
    return true;
  }

  bool Change(RichText::Style& style, const Tag& tag) const {
    if (tag.name == "b" && tag.value.empty()) return style.bold = true;
    if (tag.name == "i" && tag.value.empty()) return style.italic = true;
    if (tag.name == "color") return bool(style.color = ReadColor(tag.value));
    if (tag.name == "align") return bool(style.column = ReadColumn(tag.value));
    if (tag.name == "link" && !tag.value.empty()) return bool(style.link = tag.value);
    if (tag.name != "size") return false;
    const std::optional<float> size = ReadSize(tag.value, m_result.styles[0].size);
    style.size = size.value_or(0);
    return bool(size);
  }

  bool Close(std::string_view name) {
    const auto last = std::find_if(m_opened.rbegin(), m_opened.rend(), [&](const Opened& tag) { return tag.name == name; });
    if (last == m_opened.rend()) return false;
    m_style = last->styleBefore;
    m_opened.erase(std::next(last).base(), m_opened.end());
    return true;
  }

  bool AddPicture(RichText::Style style, std::string_view sprite) {
    const int before = m_style;
    style.sprite = sprite;
    Use(style);
    Add(RichText::Picture);
    m_style = before;
    return true;
  }

  void Use(const RichText::Style& style) {
    m_style = int(m_result.styles.size());
    m_result.styles.push_back(style);
  }
  void Add(char32_t code) { m_result.characters.push_back({code, m_style}); }

  RichText& m_result;
  std::vector<Opened> m_opened;
  int m_style = 0;
};
}  // namespace

RichText RichText::Read(std::string_view text, const Style& plain) {
  RichText result;
  Reader(result, plain).Read(text);
  return result;
}

std::string RichText::Plain(std::string_view text) {
  constexpr std::string_view Nothing = "\u200B";  // without width; what follows it begins no tag
  std::string plain;
  for (const char character : text) {
    plain += character;
    if (character == '<') plain += Nothing;
  }
  return plain;
}

}  // namespace engine

#include <gtest/gtest.h>

#include "engine/ui/RichText.h"

namespace engine {

static std::string Shown(const RichText& text) {
  std::string shown;
  for (const RichText::Character& character : text.characters)
    shown += character.code == RichText::Picture ? '@' : character.code < 128 ? char(character.code) : '?';
  return shown;
}

static RichText Read(std::string_view text) { return RichText::Read(text, {.size = 40}); }

static const RichText::Style& StyleAt(const RichText& text, size_t index) { return text.styles[text.characters[index].style]; }

TEST(RichTextTest, WhatIsNoTagShowsAsText) {
  const std::pair<const char*, const char*> cases[] = {
      {"a <b>b</b> c", "a b c"},
      {"<size=50%><align=\"left\">x", "x"},
      {"5 < 6 and 7 > 3", "5 < 6 and 7 > 3"},
      {"<unknown>x</unknown>", "<unknown>x</unknown>"},
      {"<color=#12345>x", "<color=#12345>x"},
      {"<size=big>x", "<size=big>x"},
      {"100<sprite=coins>", "100@"},
      {"</b>x", "</b>x"},
      {"<b", "<b"},
      {"<", "<"},
      {"", ""},
      {"\xC3", "?"},  // cut off in the middle of a character
      {"\xC3<b>x", "?x"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(Read(text)), shown);
}

TEST(RichTextTest, TagsNestAndAnOpenOneReachesToTheEnd) {
  const RichText text = Read("a<color=red>b<size=50%>c</size>d<i>e</color>f");
  EXPECT_FALSE(StyleAt(text, 0).color);
  EXPECT_EQ(StyleAt(text, 1).color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(StyleAt(text, 2).size, 20);
  EXPECT_EQ(StyleAt(text, 3).size, 40);
  EXPECT_TRUE(StyleAt(text, 4).italic);
  EXPECT_FALSE(StyleAt(text, 5).color);
  EXPECT_TRUE(StyleAt(Read("<b>xyz"), 2).bold);
}

TEST(RichTextTest, APlayerNameCannotActAsTags) {
  for (const char* name : {"<b>me", "<sprite=coins>", "<<b>>", "</color>"}) {
    const RichText text = Read("<color=red>" + RichText::Plain(name));
    std::string shown;
    for (const char character : Shown(text))
      if (character != '?') shown += character;  // without width
    EXPECT_EQ(shown, name);
    EXPECT_TRUE(StyleAt(text, text.characters.size() - 1).color);
  }
}

}  // namespace engine

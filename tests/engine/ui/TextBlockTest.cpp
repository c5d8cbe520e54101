#include "engine/ui/Font.h"
#include "engine/ui/TextBlock.h"
#include "tests/EngineTest.h"

namespace engine {

class TextBlockTest : public EngineTest {
protected:
  TextLayout LayOut(std::string_view text, float size = 40) const { return TextLayout(text, {.size = size}, *font, "English"); }
  Ref<Font> font = Font::Default();
};

TEST_F(TextBlockTest, ShrinksUntilItFitsAndNeverCutsAWord) {
  const TextLayout layout = LayOut("Weiterspielen", 62);
  const Rect box{-100, -40, 200, 80};
  EXPECT_GT(TextBlock(layout, {.box = box}).Bounds().height, 80);  // two lines, cut in the middle of the word
  const Rect bounds = TextBlock(layout, {.box = box, .smallest = 0.2f}).Bounds();
  EXPECT_LE(bounds.width, 200);
  EXPECT_GT(bounds.width, 180);  // no smaller than it has to be
  EXPECT_LT(bounds.height, 40);
}

TEST_F(TextBlockTest, NoWordIsLeftAloneInTheLastLine) {
  const TextBlock block(LayOut("Every level you win opens it"), {{-240, -100, 480, 200}});
  const std::vector<TextCharacter>& letters = block.Characters();
  float left = 240;
  for (const TextCharacter& letter : letters)
    if (letter.visible && letter.corners[1].y < 0) left = std::min(left, letter.corners[0].x);
  EXPECT_GT(letters.back().corners[2].x - left, 200);  // "opens it" alone takes 167
}

TEST_F(TextBlockTest, StandsWhereItIsAligned) {
  const Rect box{-200, -100, 400, 200};
  const TextLayout layout = LayOut("Hi");
  const Rect first = TextBlock(layout, {box, Align::TopLeft}).Bounds(), last = TextBlock(layout, {box, Align::BottomRight}).Bounds();
  EXPECT_NEAR(first.x, -200, 5);
  EXPECT_GT(first.y, 50);
  EXPECT_NEAR(last.Max().x, 200, 5);
  EXPECT_LT(last.y, -80);
  const Rect middle = TextBlock(layout, {box, Align::Center}).Bounds();
  EXPECT_NEAR(middle.Min().x + middle.Max().x, 0, 2);
  EXPECT_NEAR(middle.Min().y + middle.Max().y, 0, 4);
  EXPECT_NEAR(TextBlock(LayOut("<align=left>Hi"), {box, Align::Right}).Bounds().x, -200, 5);
}

TEST_F(TextBlockTest, TellsTheCharacterUnderAPoint) {
  const TextBlock block(LayOut("a b"), {.box = {0, 0, 400, 60}, .align = Align::Left});
  EXPECT_FALSE(block.Characters()[1].visible);
  for (const int index : {0, 2}) {
    const auto& corners = block.Characters()[index].corners;
    EXPECT_EQ(block.CharacterAt((corners[0] + corners[2]) / 2.f), index);
  }
  EXPECT_EQ(block.CharacterAt({300, 30}), -1);
}

}  // namespace engine

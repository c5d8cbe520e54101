#include <gtest/gtest.h>

#include "game/ui/ColorRamp.h"

namespace game {

static const Color Black{0, 0, 0}, White, Red{1, 0, 0}, Blue{0, 0, 1};

TEST(ColorRampTest, GivesEachBrightnessAColour) {
  ColorRampSingleChannel ramp;
  EXPECT_EQ(ramp.Evaluate(0), Black);
  EXPECT_EQ(ramp.Evaluate(127.5f), (Color{0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(ramp.Evaluate(255), White);

  ramp.ColorStops = {{128, Blue}, {0, Red, InterpolationMode::Constant}};  // in any order
  EXPECT_EQ(ramp.Evaluate(127.9f), Red);
  EXPECT_EQ(ramp.Evaluate(128), Blue);

  ramp.ColorStops = {{0, Black, InterpolationMode::Linear}, {100, Red}, {100, Blue}};  // the first before it, the last from there on
  EXPECT_EQ(ramp.Evaluate(50), (Color{0.5f, 0, 0}));
  EXPECT_EQ(ramp.Evaluate(100), Blue);

  ramp.ColorStops = {{100, Red}};
  EXPECT_EQ(ramp.Evaluate(0), Red);
  ramp.ColorStops.clear();
  EXPECT_EQ(ramp.Evaluate(0), White);
}

TEST(ColorRampTest, ThreeRampsShareTheRows) {
  ColorRampRGB ramp;
  ramp.R.ColorStops = {{0, Red}};
  ramp.B.ColorStops = {{0, Blue}};
  EXPECT_EQ(ramp.Pixels(1, 3), (std::vector{Red, Black, Blue}));
  EXPECT_EQ(ramp.Pixels(1, 5), (std::vector{Red, Red, Black, Black, Blue}));
  ramp.G.ColorStops.clear();
  EXPECT_FALSE(ramp.IsValid());
}

}  // namespace game

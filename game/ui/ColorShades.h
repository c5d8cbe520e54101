/*
 * Derives two darker and two lighter shades by scaling a base colour and adjusting the saturation.
 */
#pragma once
#include "game/core/UIExtensions.h"

namespace game {

// A colour in five depths.
struct ColorShades {
  Color VeryDark, Dark, Base, Light, VeryLight;
  explicit ColorShades(Color baseColor = {0.5f, 0.5f, 0.5f}) { GenerateDefaultShades(baseColor); }
  // Replaces all five shades, including any set by hand.
  void GenerateDefaultShades(Color baseColor) {
    Base = baseColor;
    VeryDark = ColorUtils::SaturateColor(baseColor * 0.3f, 0.2f);
    Dark = ColorUtils::SaturateColor(baseColor * 0.6f, 0.8f);
    Light = ColorUtils::SaturateColor(baseColor * 2, 0.5f);
    // Can exceed 1 before the adjustment: 0.5 * 3 is 1.5.
    VeryLight = ColorUtils::SaturateColor(baseColor * 3, 0.2f);
  }
};

}  // namespace game

#pragma once
#include "engine/motion/Curve.h"
#include "engine/ui/TextEffect.h"

namespace game {
using namespace engine;

// Bends the text beside it along a curve, as on an arch.
class CurvedText : public TextEffect {
public:
  Curve curve{{{0, 0}, {0.5f, 1}, {1, 0}}};
  float curveScale = 1;                 // its height, in tenths of the text's width
  float verticalPivot = 0.5f;           // where each letter turns: 0 at its bottom, 1 at its top
  float verticalOffset = 0;             // of all letters
  bool useCustomReferenceSize = false;  // the curve is as wide as this, not as the text
  float customReferenceSize = 200;
  void OnCreated() override;
  void Apply(std::span<TextCharacter>, float seconds) override;
  void Describe(Fields&) override;
};

}  // namespace game

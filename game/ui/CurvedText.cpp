/*
 * Bends text by moving the corners of its visible characters. Apply first measures how far the
 * text reaches, then takes each letter's place along that width, turns the letter to the slope of
 * the curve there and lifts it to the curve's height.
 */
#include "game/ui/CurvedText.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/ui/Text.h"

namespace game {

static float Clamp01(float value) { return std::clamp(value, 0.f, 1.f); }

void CurvedText::OnCreated() {
  if (!Get<Text>()) Log::Write(LogType::Error, "There is no text component to bend on " + object->name);
}

void CurvedText::Apply(std::span<TextCharacter> characters, float) {
  float left = HUGE_VALF, right = -HUGE_VALF;
  for (const TextCharacter& character : characters) {
    if (!character.visible) continue;
    left = std::min(left, character.corners[0].x);
    right = std::max(right, character.corners[2].x);
  }
  if (useCustomReferenceSize) {
    // Centres the custom width on the text: text from 0 to 100 with a size of 200 gives -50 to
    // 150.
    left = (left + right - customReferenceSize) / 2;
    right = left + customReferenceSize;
  }
  const float width = right - left;
  // Negated to catch NaN too, which the custom size yields from the two infinities when no
  // character is visible.
  if (!(width > 0)) return;

  // With a width of 200 and a scale of 1, a curve value of 1 lifts by 20.
  const float height = curveScale * width / 10;
  for (TextCharacter& character : characters) {
    if (!character.visible) continue;
    const Vec2 low = character.corners[0], high = character.corners[2];
    const float middle = (low.x + high.x) / 2, place = Clamp01((middle - left) / width), ahead = place + 0.01f;
    const Vec2 pivot(middle, glm::mix(low.y, high.y, Clamp01(verticalPivot)));
    const float lift = height * curve.Evaluate(place) + verticalOffset;
    // Slope over the next hundredth of the width: at a width of 200 the run is 2, so a rise of 0.4
    // turns the letter by about 11 degrees.
    const float angle = std::atan2(height * (curve.Evaluate(ahead) - curve.Evaluate(place)), left + Clamp01(ahead) * width - middle);
    const glm::mat2 turn(std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle));
    // Turns about the pivot before lifting, so the lift stays vertical.
    for (Vec2& corner : character.corners) corner = pivot + turn * (corner - pivot) + Vec2(0, lift);
  }
}

void CurvedText::Describe(Fields& fields) {
  fields(NAMED(curve))(NAMED(curveScale))(NAMED(verticalPivot))(NAMED(verticalOffset));
  fields(NAMED(useCustomReferenceSize))(NAMED(customReferenceSize));
}

}  // namespace game

/*
 * Spreads the children at equal angles along an arc. Arrange works out a place for each child,
 * compares the list with the one from the last run and moves the children when something differs.
 */
#include "game/ui/CircularLayout.h"

#include <algorithm>
#include <cmath>

namespace game {

void CircularLayout::Arrange(Axis axis) {
  if (axis == Axis::Horizontal) return;  // both at once, when the sizes are known
  const std::vector<Ref<RectTransform>> items = Children();
  // Children have one gap fewer than their number, and a skipped end adds one. Four children from
  // 0 to 360 with SkipMaxAngle make 4 steps of 90: 0, 90, 180 and 270.
  const int steps = int(items.size()) - 1 + SkipMinAngle + SkipMaxAngle;
  const float step = std::abs(MaxAngle - MinAngle) / float(std::max(steps, 1));
  float angle = MinAngle + (SkipMinAngle ? step : 0);
  std::vector<Place> places;
  for (const Ref<RectTransform>& item : items) {
    const float drawn = CorrectAngle(angle), radians = glm::radians(drawn);
    // The id makes a swapped or replaced child count as a change even when the positions are the
    // same.
    places.push_back(
        {item.ObjectId(), Radius * Vec2(std::cos(radians), std::sin(radians)), ItemRotationOffset + (RotateItemsTangentially ? drawn : 0)});
    angle += step;
  }
  if (places == m_places) return;  // an animation may move a child
  m_places = places;
  for (size_t i = 0; i < items.size(); ++i) {
    items[i]->SetAnchoredPosition(places[i].position);
    items[i]->SetLocalRotation(FromAngles({0, 0, places[i].turn}));
  }
}

float CircularLayout::CorrectAngle(float angle) const {
  // Mirrors the direction before the origin is added: clockwise from the top, 90 becomes 270, then
  // 360, which points right.
  if (Clockwise) angle = 360 - angle;
  switch (Origin) {
    case EOrigin::Top:
      return angle + 90;
    case EOrigin::Right:
      return angle;
    case EOrigin::Bottom:
      return angle - 90;
    case EOrigin::Left:
      return angle + 180;
  }
  return angle;
}

void CircularLayout::Describe(Fields& fields) {
  fields(NAMED(Radius))(NAMED(Origin))(NAMED(Clockwise))(NAMED(MinAngle))(NAMED(MaxAngle))(NAMED(SkipMinAngle))(NAMED(SkipMaxAngle));
  fields(NAMED(RotateItemsTangentially))(NAMED(ItemRotationOffset));
}

}  // namespace game

/*
 * Shows a fraction by cutting down the width of a rectangle. Init has to measure the full width
 * first; a fill set before that is only remembered, and Init then applies it. SetFill jumps or
 * slides there, and both ways end in ShowFill.
 */
#include "game/ui/ZorbelSlider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/LayoutGroup.h"

namespace game {

void ZorbelSlider::OnStarted() {
  if (initOnAwake) Init();
}

void ZorbelSlider::Init() {
  // Layouts are brought up to date first, or the width measured below could be an old one.
  UpdateLayouts();
  RectTransform& rectangle = Rectangle();
  const float oldPivot = rectangle.Pivot().x, pivot = leftToRight ? 0 : 1;
  m_initialSizeDelta = rectangle.SizeDelta();
  m_initialWidth = rectangle.Size().x;
  rectangle.SetPivot({pivot, 0.5f});
  // Moving the pivot alone would shift the bar. With a size of 200 and the pivot going from 0.5 to
  // 0, x goes down by 100, which is where the left edge was.
  rectangle.SetAnchoredPosition(rectangle.AnchoredPosition() - Vec2(m_initialSizeDelta.x * (oldPivot - pivot), 0));  // it stays in place
  ShowFill(m_fill);
}

void ZorbelSlider::ShowFill(float fill) {
  m_fill = fill;
  // A full width of 200 at a fill of 0.25 loses 150. Before Init the width is 0 and nothing is
  // resized.
  if (m_initialWidth > 0) Rectangle().SetSizeDelta(m_initialSizeDelta - Vec2(m_initialWidth * (1 - fill), 0));
}

void ZorbelSlider::SetCurrentFill(float fill) {
  m_lastFill = fill;
  ShowFill(fill);
}

void ZorbelSlider::SetFill(float fill, bool animated) {
  // Compared with the last accepted request, not with what is shown, so asking again during a
  // slide doesn't restart it. Small steps add up: after 0.5, 0.505 is ignored but 0.512 counts.
  if (std::abs(fill - m_lastFill) < 0.01f) return;
  m_lastFill = fill;
  fill = std::clamp(fill, 0.f, 1.f);
  ClearTween();
  if (!animated) return ShowFill(fill);
  m_tween = Tween::To<float>({this, [this] { return m_fill; }, [this](float value) { ShowFill(value); }}, fill, slideDuration,
                             {.ease = easeType});
}

void ZorbelSlider::ClearTween() {
  if (m_tween) m_tween->Kill();
}

void ZorbelSlider::Describe(Fields& fields) {
  fields(NAMED(m_fill))(NAMED(leftToRight))(NAMED(slideDuration))(NAMED(easeType))(NAMED(initOnAwake));
}

}  // namespace game

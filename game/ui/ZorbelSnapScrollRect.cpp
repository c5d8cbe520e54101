/*
 * Brings a scroll view to rest on whole pages. Calls and finished drags both go through
 * SetItemIndex, which announces a new target with SnapStart and moves there; Rest then makes it
 * the current page and raises SnapEnd. A drag may interrupt the move, so SnapStart can come twice
 * before one SnapEnd.
 */
#include "game/ui/ZorbelSnapScrollRect.h"

#include <algorithm>
#include <cmath>

namespace game {

void ZorbelSnapScrollRect::OnStarted() {
  if (m_target < 0) SetInitialItemIndex(0);
  Animate = true;
}

Property<float> ZorbelSnapScrollRect::Place() {  // along the axis that it scrolls
  return AxisOf(PropertyOf(*this, &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition), horizontal ? 0 : 1);
}

int ZorbelSnapScrollRect::PageAt(float position) const {
  // With 5 pages a step is 0.25, so 0.6 gives 2.4 and thus page 2. The clamp catches places pulled
  // beyond either end.
  return std::clamp(int(std::nearbyint(position / Step())), 0, LastPage());  // halfway: the even one
}

void ZorbelSnapScrollRect::SetItemIndex(int itemIndex) {
  itemIndex = std::clamp(itemIndex, 0, LastPage());
  if (m_tween) m_tween->Kill();
  // For the page that is already the target no SnapStart is raised, but the view still moves back
  // to its place, as after a short drag.
  if (itemIndex != m_target) {
    m_isSnapping = true;
    SnapStart.Raise(std::exchange(m_target, itemIndex), itemIndex);
  }
  const float place = Step() * float(itemIndex);
  if (Animate) {
    m_tween = Tween::To(Place(), place, snapAnimationTime,
                        {.ease = snapAnimationEaseType, .clock = Clock::Unscaled, .onComplete = [this] { Rest(); }});
  } else {
    Place().set(place);
    Rest();
  }
}

void ZorbelSnapScrollRect::SetInitialItemIndex(int itemIndex) {
  // Switched off just for this call, so both events are raised before it returns.
  const bool animate = std::exchange(Animate, false);
  SetItemIndex(itemIndex);
  Animate = animate;
}

void ZorbelSnapScrollRect::Rest() {
  m_itemIndex = m_target;
  if (std::exchange(m_isSnapping, false)) SnapEnd.Raise(m_itemIndex);
}

void ZorbelSnapScrollRect::OnBeginDrag(PointerEvent& event) {
  if (!interactable || IsDragged()) return;
  if (m_tween) m_tween->Kill();
  m_dragStart = Place().get();
  ZorbelNestedScrollRect::OnBeginDrag(event);
}

void ZorbelSnapScrollRect::OnEndDrag(PointerEvent& event) {
  // Asked before the base class ends the drag, since after that no pointer counts as dragging.
  if (!IsDraggedBy(event)) return;
  ZorbelNestedScrollRect::OnEndDrag(event);
  // Leftover momentum would work against the tween that starts below.
  StopMovement();
  const float place = Place().get(), way = place - m_dragStart;
  const bool turnsOnePage = snapThreshold > 0 && std::abs(way) > Step() * snapThreshold;
  // With 5 pages and a threshold of 0.3, a drag from 0.5 to 0.6 covers 0.1, more than 0.075, and
  // turns from page 2 to 3, although 2 is nearer. However long the drag, it turns one page.
  // SetItemIndex clamps a turn past the ends.
  SetItemIndex(turnsOnePage ? PageAt(m_dragStart) + (way > 0 ? 1 : -1) : PageAt(place));
}

void ZorbelSnapScrollRect::Describe(Fields& fields) {
  ZorbelNestedScrollRect::Describe(fields);
  fields(NAMED(Animate))(NAMED(snapAnimationTime))(NAMED(snapAnimationEaseType))(NAMED(snapThreshold));
}

}  // namespace game

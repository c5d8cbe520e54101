/*
 * A drag ends with the content's anchored x moving to the XPosition of one element. OnEnabled
 * gathers the content and the elements, and OnBeginDrag keeps the starting x and its nearest
 * index. OnEndDrag needs both to measure the way and to pick the element that the tween goes to.
 */
#include "game/ui/SnapScrollView.h"

#include <algorithm>
#include <cmath>

namespace game {

void SnapScrollView::OnEnabled() {
  m_content = Get<ScrollView>()->content;
  m_elementsList = object->GetAllBelow<SnapScrollViewElement>();
}

void SnapScrollView::OnBeginDrag(PointerEvent&) {
  if (m_tween) m_tween->Kill();  // the finger has it now
  m_startDragPosition = m_content->AnchoredPosition().x;
  m_currentIndex = NearestElement(m_startDragPosition);
}

void SnapScrollView::OnEndDrag(PointerEvent&) {
  if (m_elementsList.empty()) return;
  const float position = m_content->AnchoredPosition().x, way = position - m_startDragPosition;
  int index = NearestElement(position);
  // A drag that ends nearest to where it began still moves on by one beyond Sensitivity: with 30,
  // going from 0 to -40 gives index + 1. This relies on elements listed by falling XPosition.
  if (index == m_currentIndex) index += int(way < -Sensitivity) - int(way > Sensitivity);
  m_currentIndex = std::clamp(index, 0, int(m_elementsList.size()) - 1);
  const Property<float> x = AxisOf(PropertyOf(*m_content, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition), 0);
  m_tween = Tween::To(x, float(m_elementsList[m_currentIndex]->XPosition), 0.2f, {.clock = Clock::Unscaled});
  OnElementHighlighted.Raise(m_currentIndex);
}

// On a tie the earlier element wins; an empty list gives -1.
int SnapScrollView::NearestElement(float position) const {
  int nearest = -1;
  float least = HUGE_VALF;
  for (int i = 0; i < int(m_elementsList.size()); ++i) {
    const float way = std::abs(float(m_elementsList[i]->XPosition) - position);
    if (way < least) {
      least = way;
      nearest = i;
    }
  }
  return nearest;
}

void SnapScrollView::Describe(Fields& fields) { fields(NAMED(Sensitivity))(NAMED(OnElementHighlighted)); }

}  // namespace game

/*
 * Decides at the start of a drag whether this view or the handlers above it get it, and keeps to
 * that until the end, so that whoever saw the beginning also sees the end. One pointer owns the
 * drag; drag and end events of others are dropped.
 */
#include "game/ui/ZorbelNestedScrollRect.h"

#include <cmath>

namespace game {

void ZorbelNestedScrollRect::OnCreated() {
  // The limit counts handlers, not levels: parents without one are passed over and use up nothing.
  for (Ref<Transform> above = transform->Parent(); above && int(m_dragHandlers.size()) < maxPropagationLevel; above = above->Parent())
    if (const Ref<DragHandler> handler = above->Get<DragHandler>()) m_dragHandlers.push_back(handler);
}

void ZorbelNestedScrollRect::Pass(void (DragHandler::*what)(PointerEvent&), PointerEvent& event) {
  for (const Ref<DragHandler>& handler : m_dragHandlers)
    if (handler) ((*handler).*what)(event);
}

void ZorbelNestedScrollRect::OnPotentialDrag(PointerEvent& event) {
  if (!interactable) return;
  // The direction isn't known yet, so both sides are told.
  Pass(&DragHandler::OnPotentialDrag, event);
  ScrollView::OnPotentialDrag(event);
}

void ZorbelNestedScrollRect::OnBeginDrag(PointerEvent& event) {
  if (!interactable || m_isDragging) return;
  const float x = std::abs(event.delta.x), y = std::abs(event.delta.y);
  m_isDragging = true;
  m_lastEvent = event;
  // In a view that scrolls only vertically, a first move of (8, 3) goes to the handlers above,
  // while (3, 8) stays here. So does a tie, since neither comparison holds.
  m_propagate = (!horizontal && x > y) || (!vertical && x < y);
  if (m_propagate)
    Pass(&DragHandler::OnBeginDrag, event);
  else
    ScrollView::OnBeginDrag(event);
}

void ZorbelNestedScrollRect::OnDrag(PointerEvent& event) {
  if (!interactable || !IsDraggedBy(event)) return;
  m_lastEvent = event;
  if (m_propagate)
    Pass(&DragHandler::OnDrag, event);
  else
    ScrollView::OnDrag(event);
}

void ZorbelNestedScrollRect::OnEndDrag(PointerEvent& event) {  // also when it has been forbidden meanwhile
  if (!IsDraggedBy(event)) return;
  m_isDragging = false;
  if (std::exchange(m_propagate, false))
    Pass(&DragHandler::OnEndDrag, event);
  else
    ScrollView::OnEndDrag(event);
}

void ZorbelNestedScrollRect::OnDisabled() {  // it won't hear of the end, nor would those around it
  // The call is virtual, so a subclass ends the drag in its own way. With no drag going on it
  // returns at once.
  OnEndDrag(m_lastEvent);
  ScrollView::OnDisabled();
}

void ZorbelNestedScrollRect::Describe(Fields& fields) {
  ScrollView::Describe(fields);
  fields(NAMED(maxPropagationLevel))(NAMED(interactable));
}

}  // namespace game

#pragma once
#include "engine/ui/ScrollView.h"

namespace game {
using namespace engine;

// A scroll view that hands drags along the axis which it doesn't scroll to those around it.
class ZorbelNestedScrollRect : public ScrollView {
public:
  int maxPropagationLevel = 1;  // to so many objects above
  bool interactable = true;     // no: it begins no drag
  void OnPotentialDrag(PointerEvent&) override;
  void OnBeginDrag(PointerEvent&) override;
  void OnDrag(PointerEvent&) override;
  void OnEndDrag(PointerEvent&) override;
  void Describe(Fields&) override;

protected:
  void OnCreated() override;
  void OnDisabled() override;
  bool IsDragged() const { return m_isDragging; }  // also while it hands the drag on
  bool IsDraggedBy(const PointerEvent& event) const { return m_isDragging && event.pointer == m_lastEvent.pointer; }

private:
  void Pass(void (DragHandler::*what)(PointerEvent&), PointerEvent&);
  std::vector<Ref<DragHandler>> m_dragHandlers;  // the nearest first
  PointerEvent m_lastEvent;
  bool m_isDragging = false, m_propagate = false;
};

}  // namespace game

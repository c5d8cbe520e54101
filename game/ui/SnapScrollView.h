#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/Calls.h"
#include "engine/ui/ScrollView.h"

namespace game {
using namespace engine;

class SnapScrollViewElement : public Component {
public:
  int XPosition = 0;  // the content's anchored x that puts this element in place
  void SetXPosition(int xPos) { XPosition = xPos; }
  void Describe(Fields& fields) override { fields(NAMED(XPosition)); }
};

// Lets the horizontal scroll view beside it, which has no inertia, settle on the nearest element after a drag.
class SnapScrollView : public UIComponent, public DragHandler {
public:
  float Sensitivity = 30;  // so far a drag goes on to the next one
  AuthoredEvent<int> OnElementHighlighted;
  void OnEnabled() override;
  void OnBeginDrag(PointerEvent&) override;
  void OnEndDrag(PointerEvent&) override;
  void Describe(Fields&) override;

private:
  int NearestElement(float position) const;
  Ref<RectTransform> m_content;
  std::vector<Ref<SnapScrollViewElement>> m_elementsList;
  float m_startDragPosition = 0;
  int m_currentIndex = -1;
  Ptr<Tween> m_tween;
};

}  // namespace game

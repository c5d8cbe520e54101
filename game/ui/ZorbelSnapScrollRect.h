#pragma once
#include "engine/motion/Tween.h"
#include "game/ui/ZorbelNestedScrollRect.h"

namespace game {

// A scroll view over a row of equally wide pages, the children of its content, that always comes to rest on one of them.
class ZorbelSnapScrollRect : public ZorbelNestedScrollRect {
public:
  bool Animate = true;
  float snapAnimationTime = 0.5f;
  Ease snapAnimationEaseType = Ease::OutQuad;
  float snapThreshold = 0;                       // the share of a page that turns to the next one; 0: the nearest page counts
  Event<int, int> SnapStart;                     // the page that it leaves, none is -1, and the one it goes to
  Event<int> SnapEnd;                            // it rests there
  int ItemIndex() const { return m_itemIndex; }  // where it rests, or did before it moved
  void SetItemIndex(int);
  void SetInitialItemIndex(int);  // at once
  void OnBeginDrag(PointerEvent&) override;
  void OnEndDrag(PointerEvent&) override;
  void Describe(Fields&) override;

protected:
  void OnStarted() override;

private:
  int LastPage() const { return content ? std::max(content->ChildCount() - 1, 0) : 0; }
  float Step() const { return 1 / float(std::max(LastPage(), 1)); }  // from page to page
  int PageAt(float position) const;
  Property<float> Place();
  void Rest();
  int m_itemIndex = -1;
  int m_target = -1;  // the page announced last
  bool m_isSnapping = false;
  float m_dragStart = 0;
  Ptr<Tween> m_tween;
};

}  // namespace game

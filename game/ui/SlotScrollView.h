#pragma once
#include <optional>

#include "engine/base/Routine.h"
#include "engine/motion/Tween.h"
#include "engine/scene/PerRun.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/Pool.h"

namespace game {

struct DynamicScrollViewSlotPrefabContainer {
  static inline PerRun<Ref<RectTransform>> SlotPrefab;  // what all slots of all lists are copies of
};

// The half of a dynamic scroll view that doesn't care what it lists: an empty slot for each element, so that the content has its full
// length, and the knowledge which slots are in sight.
class SlotScrollView : public UIComponent {
public:
  enum class ScrollToType { Middle, Top };
  Ref<ScrollView> scrollRect;                // none: the one beside it
  int SlotNumInstantiateCallsPerFrame = 10;  // so many slots are made at a time
  Vec2 ItemBufferCount{0};                   // so many slots beyond each edge count as in sight
  Event<> OnFinishScrollTo;
  Event<int> OnFinalElementVisible;  // with the number of slots, again and again while it is in sight

  Vec2 NormalizedPosition() const { return scrollRect->NormalizedPosition(); }
  void SetNormalizedPosition(Vec2 position) { scrollRect->SetNormalizedPosition(position); }
  void ScrollToBeginning(float duration, ScrollToType type) { ScrollTo(0, duration, type); }
  void ScrollToEnd(float duration, ScrollToType type);
  void UpdateVisibility();

  // For a list too short to fill the view: remember the view as it is, put the cells into its middle, put it back.
  void SetupCentralization();
  void CentralizeHorizontallyIfNeeded(int numberOfItems) { Centralize(Axis::Horizontal, numberOfItems); }
  void CentralizeVerticallyIfNeeded(int numberOfItems) { Centralize(Axis::Vertical, numberOfItems); }
  void ResetScrollElementsCentralization();
  void Describe(Fields&) override;

protected:
  void Initialize();
  void BeginGeneration();                                       // makes or removes slots until there are as many as data
  void ScrollTo(int index, float duration, ScrollToType type);  // while slots are being made: afterwards
  void DestroyLastSlot(), DestroyAllSlots();
  int SlotCount() const { return int(m_slots.size()); }
  const Ref<RectTransform>& Slot(int index) const { return m_slots[index]; }
  void OnCreated() override { Initialize(); }
  void OnEnabled() override;
  void OnDisabled() override { m_generateRoutine.Stop(); }
  void OnDestroyed() override;
  virtual void OnScrollRectChange(Vec2 position);
  Pool m_pool;

private:
  virtual int DataCount() const = 0;
  virtual Vec2 SlotSize(int index) const = 0;
  virtual Vec2 DefaultSlotSize() const = 0;
  virtual void CreateItemAt(int index) = 0;  // does nothing where one stands
  virtual void DestroyItemAt(int index) = 0;
  virtual void OnSlotVisible(int /*index*/, bool /*isHalfVisible*/) {}
  virtual void OnGenerated() {}

  struct Scroll {
    int index;
    float duration;
    ScrollToType type;
  };
  struct Look {
    Vec2 viewportOffsetMin, viewportOffsetMax;
    int softnessX, softnessY;
    Padding contentPadding;
    bool horizontal, vertical;
  };
  void Centralize(Axis, int numberOfItems);
  Routine GenerateView();
  void AddSlot();
  Rect VisibleArea() const;  // in the content's space
  float ShareTo(const RectTransform& slot, int axis, ScrollToType type) const;
  void Begin(const Scroll&);
  Ref<RectTransform> m_spinnerParent;  // a sign of loading, kept just below the content
  std::vector<Ref<RectTransform>> m_slots;
  bool m_isInit = false, m_isGenerating = false;
  int m_generation = 0;
  Routine m_generateRoutine;
  std::optional<Scroll> m_pendingScroll;
  Ptr<Tween> m_scrollTween;
  std::optional<Look> m_original;
};

}  // namespace game

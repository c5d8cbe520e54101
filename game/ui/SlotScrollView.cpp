/*
 * Shows a long list through pooled, empty slots, one for each data entry, and fills those in or
 * near sight with elements. Initialize comes first. BeginGeneration runs GenerateView, which adds
 * or removes slots at the end until their number fits the data. UpdateVisibility then creates or
 * destroys elements, as it does again on scrolling. A scroll asked for meanwhile waits in
 * m_pendingScroll until the listing is done.
 */
#include "game/ui/SlotScrollView.h"

#include <algorithm>
#include <limits>

#include "engine/ui/RectMask.h"
#include "engine/ui/StackLayout.h"
#include "game/core/VectorExtensions.h"

namespace game {

static Ref<RectTransform> MakeSlotPrefab(const Ref<RectTransform>& content) {
  const Ref<SceneObject> slot = SceneObject::Make("SlotPrefab", content);
  // Kept inactive, without a parent and across loads, since the lists share this one template.
  slot->SetActive(false);
  slot->transform->SetParent({}, false);
  slot->KeepAcrossLoads();
  return slot->transform.As<RectTransform>();
}

void SlotScrollView::Initialize() {
  // A second call must not add the scroll listener again.
  if (std::exchange(m_isInit, true)) return;
  if (!scrollRect) scrollRect = Get<ScrollView>();
  Ref<RectTransform>& prefab = *DynamicScrollViewSlotPrefabContainer::SlotPrefab;
  if (!prefab) prefab = MakeSlotPrefab(scrollRect->content);
  scrollRect->moved.Add(this, &SlotScrollView::OnScrollRectChange);
}

// ---- Slots

void SlotScrollView::BeginGeneration() {
  // Set before the check below, so that OnEnabled knows of the work still owed.
  m_isGenerating = true;
  if (!object->IsActive()) return;  // it goes on when enabled
  m_generateRoutine.Stop();
  m_generateRoutine = Start(*this, GenerateView());
}

void SlotScrollView::OnEnabled() {
  // The counts also differ if the data changed while the list was disabled.
  if (m_isGenerating || SlotCount() != DataCount()) BeginGeneration();
}

Routine SlotScrollView::GenerateView() {
  const int generation = ++m_generation;
  while (SlotCount() > DataCount()) DestroyLastSlot();
  // The number already fits, but the entries may have changed, so one look at the slots is still
  // due.
  if (SlotCount() == DataCount()) {
    RebuildLayout(Rectangle());
    co_await Reach(Moment::FrameEnd);
    UpdateVisibility();
  }
  // Counted anew in each round, as listeners may change the data: 25 entries at 10 a round give
  // 10, 10 and 5.
  for (int batch; (batch = std::min(DataCount() - SlotCount(), SlotNumInstantiateCallsPerFrame)) > 0;) {
    for (int i = 0; i < batch; ++i) AddSlot();
    RebuildLayout(Rectangle());
    co_await Reach(Moment::FrameEnd);  // a long list must not hold up a frame
    co_await Reach(Moment::FrameEnd);
    UpdateVisibility();
  }
  if (generation != m_generation) co_return;  // a listener has begun another one
  m_isGenerating = false;
  // Taken out before OnGenerated: a ScrollTo from there begins at once, and the waiting one, begun
  // after it, replaces it.
  const std::optional<Scroll> scroll = std::exchange(m_pendingScroll, {});
  Guard("a listing's end", [this] { OnGenerated(); });
  if (scroll) Begin(*scroll);
}

void SlotScrollView::AddSlot() {
  // The count before push_back is the new slot's index.
  const Vec2 size = SlotSize(SlotCount());
  const Ref<RectTransform> slot = m_pool.Instantiate(*DynamicScrollViewSlotPrefabContainer::SlotPrefab);
  slot->SetParent(scrollRect->content, false);
  // A slot from the pool may still have the place, scale and rotation of its last use.
  slot->SetLocalPosition(Vec3(0));
  slot->SetLocalScale(Vec3(1));
  slot->SetLocalRotation(Quat(1, 0, 0, 0));
  slot->SetSize(size);
  m_slots.push_back(slot);
}

void SlotScrollView::DestroyLastSlot() {
  // The element goes first, or the next user of the pooled slot would find it inside.
  DestroyItemAt(SlotCount() - 1);
  const Ref<RectTransform> slot = std::move(m_slots.back());
  m_slots.pop_back();
  if (slot) m_pool.Destroy(slot);
}

void SlotScrollView::DestroyAllSlots() {
  while (!m_slots.empty()) DestroyLastSlot();
}

void SlotScrollView::OnDestroyed() { DestroyAllSlots(); }

// ---- What is in sight

static Rect Around(const RectTransform& rectangle, Vec2 place) {
  const Rect own = rectangle.LocalRect();
  return {own.x + place.x, own.y + place.y, own.width, own.height};
}

Rect SlotScrollView::VisibleArea() const {
  // The view as seen from the content: content moved up by 300 puts the area 300 lower.
  const Rect area = Around(scrollRect->View(), -Vec2(scrollRect->content->LocalPosition()));
  // The first slot's size stands for all: 100 high with a count of 2 adds 200 above and 200 below.
  const Vec2 buffer = m_slots.empty() || !m_slots[0] ? Vec2(0) : m_slots[0]->Size() * ItemBufferCount;
  return {area.x - buffer.x, area.y - buffer.y, area.width + 2 * buffer.x, area.height + 2 * buffer.y};
}

void SlotScrollView::UpdateVisibility() {
  // One unit wider on each side, so that a slot whose centre lies just on the edge still counts as
  // inside.
  const Rect area = VisibleArea(), nearArea{area.x - 1, area.y - 1, area.width + 2, area.height + 2};
  for (int i = 0; i < SlotCount(); ++i) {  // listeners may add or remove slots
    const Ref<RectTransform>& slot = m_slots[i];
    const Rect place = slot ? Around(*slot, Vec2(slot->LocalPosition())) : Rect();
    const bool isVisible = slot && RectExtensions::Overlap(place, area);
    Guard("an element of a list", [&] {  // one that fails must not stop the others
      if (!isVisible) return DestroyItemAt(i);
      // Raised at each update while the last slot is in reach, so listeners must bear repeats, as
      // must CreateItemAt and DestroyItemAt.
      if (i == SlotCount() - 1) OnFinalElementVisible.Raise(SlotCount());
      CreateItemAt(i);
      OnSlotVisible(i, nearArea.Contains(place.Min() + place.Size() / 2.f));
    });
  }
}

void SlotScrollView::OnScrollRectChange(Vec2) {
  if (m_spinnerParent) {
    const RectTransform& content = *scrollRect->content;
    // Keeps the spinner at the content's lower end: content at 300 and 1000 high puts it at -700.
    m_spinnerParent->SetAnchoredPosition({m_spinnerParent->AnchoredPosition().x, content.AnchoredPosition().y - content.Size().y});
  }
  UpdateVisibility();
}

// ---- Scrolling to a slot

void SlotScrollView::ScrollToEnd(float duration, ScrollToType type) { ScrollTo(std::numeric_limits<int>::max(), duration, type); }

void SlotScrollView::ScrollTo(int index, float duration, ScrollToType type) {
  const Scroll scroll{index, duration, type};
  if (!m_isGenerating) return Begin(scroll);
  // The latest call wins. An inactive list has nobody watching, so it will jump without a
  // duration, and to the middle.
  m_pendingScroll = object->IsActive() ? scroll : Scroll{index, 0, ScrollToType::Middle};
}

void SlotScrollView::Begin(const Scroll& scroll) {
  if (m_slots.empty()) return;
  // The clamp turns the huge index of ScrollToEnd into the last slot.
  const RectTransform& slot = *m_slots[std::clamp(scroll.index, 0, SlotCount() - 1)];
  // ShareTo counts from the top, the normalized position from the bottom, hence the turn for y.
  const Vec2 position(ShareTo(slot, 0, scroll.type), 1 - ShareTo(slot, 1, scroll.type));
  auto finish = [this] {
    OnFinishScrollTo.Raise();
    UpdateVisibility();
  };
  // An older tween or leftover momentum would pull against the new scroll.
  if (m_scrollTween) m_scrollTween->Kill();
  scrollRect->StopMovement();
  if (scroll.duration > 0) {
    const auto place = PropertyOf(*scrollRect, &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition);
    m_scrollTween = Tween::To(place, position, scroll.duration, {.ease = Ease::InOutQuad, .owner = this, .onComplete = finish});
    return;
  }
  scrollRect->SetNormalizedPosition(position);
  finish();
}

// From the beginning of the content (0) to its end (1).
float SlotScrollView::ShareTo(const RectTransform& slot, int axis, ScrollToType type) const {
  const RectTransform& content = *scrollRect->content;
  const Rect inside = content.LocalRect();
  const float start = axis == 0 ? inside.Min().x : inside.Max().y, length = content.Size()[axis];
  const float place = std::abs(slot.LocalPosition()[axis] - start), size = slot.Size()[axis];
  const bool isMiddle = type != ScrollToType::Top;
  const float seen = scrollRect->View().Size()[axis] * (isMiddle ? 0.5f : 1);
  // Also keeps the division below from a zero or negative divisor.
  if (length <= seen) return 0;
  // For Top, a slot of 100 placed at 450, in content of 1000 and a view of 400, gives (450 - 90) /
  // 600 = 0.6.
  const float share = std::clamp((place - size * (isMiddle ? 0.025f : 0.9f)) / (length - seen), 0.f, 1.f);
  // Draws the middle case back, less so towards the end: share 0.5 with 200 seen of 1000 becomes
  // 0.5 - 0.5 * 0.2 = 0.4, while 1 stays 1.
  return isMiddle ? std::clamp(share - (1 - share) * seen / length, 0.f, 1.f) : share;
}

// ---- Short lists

void SlotScrollView::SetupCentralization() {
  const RectTransform& viewport = scrollRect->View();
  const Ref<RectMask> mask = viewport.Get<RectMask>();
  // Must be taken before Centralize changes these values, or the reset would bring back the
  // centred look.
  m_original = Look{viewport.OffsetMin(),
                    viewport.OffsetMax(),
                    mask ? mask->softnessX : 0,
                    mask ? mask->softnessY : 0,
                    scrollRect->content->Get<StackLayout>()->padding,
                    scrollRect->horizontal,
                    scrollRect->vertical};
}

void SlotScrollView::Centralize(Axis axis, int numberOfItems) {
  RectTransform& viewport = scrollRect->View();
  const Ref<RectMask> mask = viewport.Get<RectMask>();
  StackLayout& layout = *scrollRect->content->Get<StackLayout>();
  const bool isRow = axis == Axis::Horizontal;
  // 3 items of 100 with a spacing of 10 take 320; in a room of 500 that leaves 90 on either side.
  const float length = DefaultSlotSize()[int(axis)] * float(numberOfItems) + layout.spacing * float(numberOfItems - 1);
  const float free = (scrollRect->Rectangle().Size()[int(axis)] - length) / 2;
  // Too little room, or a negative rest when the items don't fit: the list stays scrollable.
  if (free < float(mask ? (isRow ? mask->softnessX : mask->softnessY) : 0)) return;
  // Moves the edge from where it is, so a second call needs a reset in between.
  if (isRow)
    viewport.SetOffsetMin(viewport.OffsetMin() + Vec2(free, 0));
  else
    viewport.SetOffsetMax(viewport.OffsetMax() - Vec2(0, free));
  layout.padding = {};
  // The viewport now begins right at the first item, which a soft edge would fade.
  if (mask) mask->softnessX = mask->softnessY = 0;
  (isRow ? scrollRect->horizontal : scrollRect->vertical) = false;
}

void SlotScrollView::ResetScrollElementsCentralization() {
  // Without SetupCentralization there is no look to go back to.
  if (!m_original) return;
  scrollRect->View().SetOffsetMin(m_original->viewportOffsetMin);
  scrollRect->View().SetOffsetMax(m_original->viewportOffsetMax);
  if (const Ref<RectMask> mask = scrollRect->View().Get<RectMask>()) {
    mask->softnessX = m_original->softnessX;
    mask->softnessY = m_original->softnessY;
  }
  scrollRect->content->Get<StackLayout>()->padding = m_original->contentPadding;
  scrollRect->horizontal = m_original->horizontal;
  scrollRect->vertical = m_original->vertical;
}

void SlotScrollView::Describe(Fields& fields) {
  fields(NAMED(scrollRect))(NAMED(SlotNumInstantiateCallsPerFrame))(NAMED(ItemBufferCount))("_spinnerParent", m_spinnerParent);
}

}  // namespace game

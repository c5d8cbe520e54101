/*
 * Shows a vector of data as a scrolling list, filling the slots of the base class with pooled
 * cells. Generate takes in the data and starts the generation; the base then works through the
 * overrides, asking for counts and sizes and having cells made and removed by index. One index
 * joins everything: element i of DataSource, slot i and the cell under key i in m_itemsAtSlot.
 * Both maps of that relation can differ for a while, since DataSource is public, so the code that
 * tells listeners about a cell reads its element through DataAt.
 */
#pragma once
#include <algorithm>
#include <map>

#include "engine/base/Format.h"
#include "game/ui/SlotScrollView.h"

namespace game {

// What a cell has to be able to do.
template <class TData> struct IListingItem {
  // Called again on a cell that has shown other data, by Refresh or after the pool gave it out
  // anew, so it must overwrite whatever earlier data left behind.
  virtual void Init(TData data) = 0;
};

// A list of any length that makes a cell only for the elements in sight, and uses it again for others.
// Cells come from pools that all lists share.
template <class TCell, class TData> class DynamicScrollView : public SlotScrollView {
public:
  using Cell = Ref<TCell>;
  Cell prefab;
  bool canOverrideItemRectTransform = false;  // a cell fills its slot
  std::vector<TData> DataSource;              // element i is shown in slot i; who replaces it calls RefreshAll or Generate
  Event<Cell, TData> OnCreateItem, OnRemoveItem, OnClearEverything;
  Event<Cell, TData, bool> OnHalfItemVisibility;  // whether at least half of it is in sight, at every look
  Event<std::vector<Cell>> OnCompleteListingGeneration;

  // Without destroyAndClear the data is added at the end: 3 elements and 2 new ones give 5, and
  // the first 3 keep their cells. The cells must go before DataSource is cleared, because Remove
  // gives the listeners the element of each one.
  void Generate(const std::vector<TData>& data, bool destroyAndClear, bool destroyAllSlots) {
    Initialize();
    if (destroyAndClear) {
      DestroyAllItems();
      DataSource.clear();
    }
    if (destroyAllSlots) DestroyAllSlots();
    DataSource.insert(DataSource.end(), data.begin(), data.end());
    BeginGeneration();
  }
  // Updates only the first element that matches, and only if it has a cell now; one out of sight
  // gets its present data when CreateItemAt makes its cell.
  template <std::predicate<const TData&> F> void Refresh(F match) {
    const int index = int(std::find_if(DataSource.begin(), DataSource.end(), match) - DataSource.begin());
    if (const Cell item = FindSceneObjectByIndex(index)) item->Init(DataSource[index]);
  }
  void Refresh(const TData& itemData) {
    Refresh([&](const TData& data) { return data == itemData; });
  }
  void RefreshAll() {
    // Walks over a copy of the map, so that an Init which makes or removes cells can't invalidate
    // the loop.
    for (const auto& [index, item] : std::map(m_itemsAtSlot))
      if (item) item->Init(DataAt(index));
  }
  Cell FindSceneObjectByData(const TData& itemData) const { return FindSceneObjectByIndex(IndexOf(itemData)); }
  Cell FindSceneObjectByIndex(int index) const {
    const auto place = m_itemsAtSlot.find(index);
    return place == m_itemsAtSlot.end() ? Cell() : place->second;
  }
  std::vector<Cell> Listing() const {
    std::vector<Cell> items;
    for (const auto& [index, item] : m_itemsAtSlot) items.push_back(item);
    return items;
  }
  using SlotScrollView::ScrollToType;
  void ScrollTo(const TData& itemToFocus, float duration, ScrollToType type) {
    const int index = IndexOf(itemToFocus);
    // IndexOf gives DataSource.size() for an element that isn't in the list, and then nothing
    // scrolls.
    if (index < int(DataSource.size())) SlotScrollView::ScrollTo(index, duration, type);
  }

  void DestroyAllItems() {
    // The map is emptied before the first listener runs, so a handler that looks for cells finds
    // none that are about to go.
    for (const auto& [index, item] : std::exchange(m_itemsAtSlot, {})) Remove(index, item);
  }
  void ClearEverything() {
    // Listeners hear of the clearing while all cells are still in place; OnRemoveItem follows for
    // each in DestroyAllItems. Dispose comes last, when this list no longer holds cells from the
    // pools it clears.
    for (const auto& [index, item] : std::map(m_itemsAtSlot)) OnClearEverything.Raise(item, DataAt(index));
    DestroyAllItems();
    DestroyAllSlots();
    Dispose();
  }
  virtual void Dispose() {  // destroys all copies of the templates, also those that other lists show
    // An empty list has no element to ask for a template, so the one for a default TData is
    // cleared.
    if (DataSource.empty() && Prefab(TData())) m_pool.ClearPool(Prefab(TData()));
    // Elements may share a template, and each is cleared once: templates A, B, A clear A and B.
    std::vector<Cell> cleared;
    for (const TData& data : DataSource) {
      const Cell original = Prefab(data);
      if (!original || std::find(cleared.begin(), cleared.end(), original) != cleared.end()) continue;
      m_pool.ClearPool(original);
      cleared.push_back(original);
    }
  }
  void Describe(Fields& fields) override {
    fields(NAMED(prefab))(NAMED(canOverrideItemRectTransform));
    SlotScrollView::Describe(fields);
  }

protected:
  // An override can choose the template by the data. It is also asked with a default TData, by
  // DefaultSlotSize and Dispose, and has to cope with that.
  virtual Cell Prefab(const TData&) const { return prefab; }
  virtual Ref<RectTransform> PrefabRectTransform(const TData& data) const {  // gives its slot the size
    const Cell original = Prefab(data);
    return original ? original->transform.template As<RectTransform>() : nullptr;
  }
  virtual void OnItemCreated(const Cell&, const TData&) {}
  virtual void OnItemRemoved(const Cell&, const TData&) {}
  void OnDestroyed() override {
    DestroyAllItems();
    SlotScrollView::OnDestroyed();
  }

private:
  int DataCount() const override { return int(DataSource.size()); }
  int IndexOf(const TData& data) const { return int(std::find(DataSource.begin(), DataSource.end(), data) - DataSource.begin()); }
  TData DataAt(int index) const { return index < DataCount() ? DataSource[index] : TData(); }  // the list may have become shorter
  Vec2 SlotSize(int index) const override { return SizeFor(DataSource[index]); }
  Vec2 DefaultSlotSize() const override { return SizeFor(TData()); }
  Vec2 SizeFor(const TData& data) const {
    const Ref<RectTransform> original = PrefabRectTransform(data);
    return original ? original->Size() : Vec2(0);
  }

  void CreateItemAt(int index) override {
    // Slots and data may differ in number: with 5 elements and 3 slots, index 3 is refused. A slot
    // that has its cell keeps it.
    if (index >= std::min(DataCount(), SlotCount()) || FindSceneObjectByIndex(index)) return;
    // A copy, since Init or a listener may change DataSource and a reference would then dangle.
    const TData data = DataSource[index];
    const Cell original = Prefab(data);
    if (!original) return Log::Write(LogType::Error, Format("Can't create Item[{0}] because its prefab is NULL!", index));
    const Cell item = m_pool.Instantiate(original);
    // Entered before Init and the listeners run, so that they can already find the cell by its
    // index.
    m_itemsAtSlot[index] = item;
    Place(*item->transform.template As<RectTransform>(), *original->transform, Slot(index));
    item->Init(data);
    OnItemCreated(item, data);
    OnCreateItem.Raise(item, data);
  }
  void Place(RectTransform& item, const Transform& original, const Ref<RectTransform>& slot) {
    item.SetParent(slot, false);
    // A cell from the pool may still have the position, scale and rotation of its last use, so the
    // template's are set again.
    item.SetLocalPosition(original.LocalPosition());
    item.SetLocalScale(original.LocalScale());
    item.SetLocalRotation(original.LocalRotation());
    if (!canOverrideItemRectTransform) return;
    item.SetPivot(Vec2(0.5f));
    item.SetAnchoredPosition(Vec2(0));
    item.SetAnchorMin(Vec2(0));
    item.SetAnchorMax(Vec2(1));
    // With anchors from 0 to 1 the size delta is the difference to the slot's size: 0 makes a cell
    // in a slot 300 wide exactly 300 wide.
    item.SetSizeDelta(Vec2(0));
  }
  void DestroyItemAt(int index) override {
    const auto place = m_itemsAtSlot.find(index);
    if (place == m_itemsAtSlot.end()) return;
    const Cell item = place->second;
    m_itemsAtSlot.erase(place);
    Remove(index, item, true);
  }
  // Only DestroyItemAt asks for the visibility event; when all items are destroyed together,
  // listeners get just the removal.
  void Remove(int index, const Cell& item, bool tellsVisibility = false) {
    if (!item) return;  // another list has cleared the pool
    const TData data = DataAt(index);
    OnItemRemoved(item, data);
    OnRemoveItem.Raise(item, data);
    if (tellsVisibility) OnHalfItemVisibility.Raise(item, data, false);
    m_pool.Destroy(item);
  }
  void OnSlotVisible(int index, bool isHalfVisible) override {
    if (OnHalfItemVisibility.IsEmpty()) return;
    if (const Cell item = FindSceneObjectByIndex(index)) OnHalfItemVisibility.Raise(item, DataAt(index), isHalfVisible);
  }
  void OnGenerated() override { OnCompleteListingGeneration.Raise(Listing()); }

  // Sorted by slot, so Listing gives the cells from first to last. An entry can be null once
  // another list has cleared the pool.
  std::map<int, Cell> m_itemsAtSlot;
};

}  // namespace game

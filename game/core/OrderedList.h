#pragma once
#include <algorithm>
#include <functional>
#include <span>
#include <vector>

#include "engine/base/Object.h"

namespace game {
using namespace engine;

template <class I, class O> struct Weighted {
  I Item;
  O Weight;
};

// Items in ascending order of their weights; equal ones in the order of adding.
template <class I, class O> class OrderedList {
public:
  void Add(I item, O order) { Add({std::move(item), std::move(order)}); }
  void Add(Weighted<I, O> weightedItem) {
    auto isLighter = [](const O& weight, const Weighted<I, O>& other) { return weight < other.Weight; };
    m_items.insert(std::upper_bound(m_items.begin(), m_items.end(), weightedItem.Weight, isLighter), weightedItem);
  }
  bool Remove(const I& item) {  // all that are equal; false: there was none
    return std::erase_if(m_items, [&](const Weighted<I, O>& weighted) { return weighted.Item == item; }) > 0;
  }
  void Clear() { m_items.clear(); }
  bool Contains(const I& item) const {
    return std::any_of(begin(), end(), [&](const Weighted<I, O>& weighted) { return weighted.Item == item; });
  }
  int Count() const { return int(m_items.size()); }
  const I& operator[](int index) const {  // below 0 is the first one
    if (std::max(index, 0) >= Count()) throw Error("There is no such item");
    return m_items[std::max(index, 0)].Item;
  }
  auto begin() const { return m_items.begin(); }
  auto end() const { return m_items.end(); }

private:
  std::vector<Weighted<I, O>> m_items;
};

// Those items of an array that passed the last filter. The array stays its owner's.
template <class T> class FilteredArray {
public:
  explicit FilteredArray(std::span<const T> fromArray) : m_array(fromArray), m_filtered(fromArray.begin(), fromArray.end()) {}
  void Filter(const std::function<bool(const T&)>& filter) {
    m_filtered.clear();
    std::copy_if(m_array.begin(), m_array.end(), std::back_inserter(m_filtered), filter);
  }
  int Length() const { return int(m_filtered.size()); }
  const T& operator[](int index) const {
    if (index < 0 || index >= Length()) throw Error("There is no such item");
    return m_filtered[index];
  }

private:
  std::span<const T> m_array;
  std::vector<T> m_filtered;
};

}  // namespace game

#pragma once
#include <list>
#include <unordered_map>
#include <vector>

#include "engine/base/Object.h"

namespace game {
using namespace engine;

// Things in the order of adding, each once; adding, removing and looking up take the same time however many there are.
template <class T> class OrderedSet {
public:
  auto begin() const { return m_items.begin(); }
  auto end() const { return m_items.end(); }
  bool Add(const T& item) {  // false: it is there already
    auto [place, isNew] = m_places.try_emplace(item);
    if (isNew) place->second = m_items.insert(m_items.end(), item);
    return isNew;
  }
  bool Remove(const T& item) {  // false: it isn't there
    const auto place = m_places.find(item);
    if (place == m_places.end()) return false;
    m_items.erase(place->second);
    m_places.erase(place);
    return true;
  }
  bool Contains(const T& item) const { return m_places.contains(item); }
  int Count() const { return int(m_items.size()); }
  void Clear() {
    m_items.clear();
    m_places.clear();
  }
  std::vector<T> Copy() const { return {begin(), end()}; }  // for walks that change the set

private:
  std::list<T> m_items;
  std::unordered_map<T, typename std::list<T>::iterator> m_places;
};

}  // namespace game

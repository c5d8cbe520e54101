#pragma once
#include <utility>
#include <vector>

namespace engine {

// Things in no order, each of which knows its place in it: any of them comes and leaves in no time.
template <class T, int T::*Place> class Roster {
public:
  void Add(T& thing) {  // once only
    if (thing.*Place >= 0) return;
    thing.*Place = int(m_things.size());
    m_things.push_back(&thing);
  }
  void Remove(T& thing) {
    if (thing.*Place < 0) return;
    T* last = m_things.back();
    m_things[thing.*Place] = last;
    last->*Place = thing.*Place;
    m_things.pop_back();
    thing.*Place = -1;
  }
  T* TakeLast() {  // nullptr when it is empty
    if (m_things.empty()) return nullptr;
    T* last = m_things.back();
    Remove(*last);
    return last;
  }
  void ForEach(const auto& call) const {  // which may let any of them leave
    for (size_t i = 0; i < m_things.size(); ++i) call(*m_things[i]);
  }
  auto begin() const { return m_things.begin(); }
  auto end() const { return m_things.end(); }

private:
  std::vector<T*> m_things;
};

}  // namespace engine

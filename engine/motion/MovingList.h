#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/Log.h"

namespace engine {

// The components that UpdateMotion moves, in order of enabling. They may come and go meanwhile.
template <class T> class MovingList {
public:
  void Add(T& component) { m_components.push_back(&component); }
  void Remove(T& component) { std::replace(m_components.begin(), m_components.end(), &component, static_cast<T*>(nullptr)); }
  template <class F> void Each(F move) {
    const size_t count = m_components.size();  // whoever comes now moves from the next frame on
    for (size_t i = 0; i < count; ++i)
      if (T* component = m_components[i]) Guard("an animation", [&] { move(*component); });
    std::erase(m_components, nullptr);
  }

private:
  std::vector<T*> m_components;
};

}  // namespace engine

#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/Object.h"

namespace game {
using namespace engine;

// Who keeps something waiting: it goes on when the last one has let go, or is gone.
class Holders {
public:
  void Hold(Object& holder) {
    Release(holder);
    m_holders.push_back(&holder);
  }
  void Release(Object& holder) {
    std::erase_if(m_holders, [&](const Ref<Object>& one) { return !one || one == &holder; });
  }
  bool IsHeld() const {
    return std::any_of(m_holders.begin(), m_holders.end(), [](const Ref<Object>& holder) { return bool(holder); });
  }

private:
  std::vector<Ref<Object>> m_holders;
};

}  // namespace game

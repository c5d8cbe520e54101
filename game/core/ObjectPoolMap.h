/*
 * Finds the pool that belongs to an original object and makes it on first request, so callers with
 * the same original share one.
 */
#pragma once
#include <memory>

#include "engine/base/OrderedMap.h"
#include "engine/scene/PerRun.h"
#include "engine/scene/Recycler.h"

namespace game {
using namespace engine;

// Pools by the object that they copy, for the whole run.
template <class T> class ObjectPoolMap {
public:
  using Pool = Recycler<Ref<T>>;
  static Pool& GetOrCreatePool(Ref<T> original, std::function<Ref<T>()> create, std::function<void(Ref<T>&)> get,
                               std::function<void(Ref<T>&)> release, int /*defaultCapacity*/ = 10) {
    std::shared_ptr<Pool>& pool = (*m_Map)[original];
    // The callbacks count only on the first call for an original; later calls get the existing
    // pool and theirs are dropped.
    if (!pool) pool = std::make_shared<Pool>(typename Pool::Actions{std::move(create), std::move(get), std::move(release)}, 10000, false);
    return *pool;
  }

private:
  static inline PerRun<OrderedMap<Ref<T>, std::shared_ptr<Pool>>> m_Map;
};

}  // namespace game

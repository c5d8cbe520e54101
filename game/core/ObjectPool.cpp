/*
 * Hands out inactive copies of a prefab in turn, starting after the last one given, and makes more
 * when none is free.
 */
#include "game/core/ObjectPool.h"

#include <algorithm>

namespace game {

void ObjectPool::Describe(Fields& f) { f(NAMED(prefab))(NAMED(initialSize))(NAMED(reallocationSize)); }

void ObjectPool::OnStarted() {
  if (m_objects.empty()) Grow(initialSize);
}

void ObjectPool::Grow(int count) {
  // At least one is made even for a size of 0, otherwise GetNext would call itself forever.
  for (int i = 0; i < std::max(count, 1); ++i) {
    const Ref<SceneObject> one = Instantiate(prefab, {.parent = transform, .active = false});
    one->name = "Pool Object " + std::to_string(m_objects.size());
    m_objects.push_back(one);
  }
}

Ref<SceneObject> ObjectPool::GetNext() {
  if (m_objects.empty()) Grow(initialSize);
  for (size_t i = 1; i <= m_objects.size(); ++i) {
    const size_t index = (m_last + i) % m_objects.size();
    const Ref<SceneObject>& one = m_objects[index];
    if (!one || one->IsActiveSelf()) continue;
    m_last = index;
    one->SetActive(true);
    return one;
  }
  // The search then starts at the first new copy: with 24 objects, (23 + 1) % 48 is 24.
  m_last = m_objects.size() - 1;
  Grow(reallocationSize);
  return GetNext();
}

}  // namespace game

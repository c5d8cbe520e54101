#pragma once
#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Copies of one object side by side, shown and hidden by count. It never shrinks.
template <class T> class SiblingObjectList {
public:
  explicit SiblingObjectList(Ref<T> original) : m_OriginalObject(std::move(original)) {}
  int Count() const { return int(m_Objects.size()); }
  Ref<Transform> Parent();
  void EnsureCount(int count, bool disableObjects);
  void DisableAllItems() {
    for (const Ref<T>& item : m_Objects) item->object->SetActive(false);
  }
  void IterateOnObjects(int count, const std::function<void(T&, int index)>& visit);  // shows so many and hides the rest
  void IterateEndlessly(const std::function<bool(T&, int index)>& visit);             // shows one after another while it says true

private:
  Ref<T> m_OriginalObject;
  std::vector<Ref<T>> m_Objects;
  Ref<Transform> m_Parent;
  bool m_IsParentSet = false;
};

template <class T> Ref<Transform> SiblingObjectList<T>::Parent() {
  if (std::exchange(m_IsParentSet, true)) return m_Parent;
  m_Parent = m_OriginalObject->object->InScene() ? m_OriginalObject->transform->Parent()
                                                 : SceneObject::Make(m_OriginalObject->object->name + "Parent")->transform;
  return m_Parent;
}

template <class T> void SiblingObjectList<T>::EnsureCount(int count, bool disableObjects) {
  if (m_Objects.empty() && m_OriginalObject->object->InScene()) m_Objects.push_back(m_OriginalObject);
  while (Count() < std::max(count, 1)) m_Objects.push_back(Instantiate(m_OriginalObject, {.parent = Parent()}));
  if (disableObjects) DisableAllItems();
}

template <class T> void SiblingObjectList<T>::IterateOnObjects(int count, const std::function<void(T&, int)>& visit) {
  EnsureCount(count, false);
  for (int i = 0; i < count; ++i) {
    m_Objects[i]->object->SetActive(true);
    visit(*m_Objects[i], i);
  }
  for (int i = count; i < Count(); ++i) m_Objects[i]->object->SetActive(false);
}

template <class T> void SiblingObjectList<T>::IterateEndlessly(const std::function<bool(T&, int)>& visit) {
  EnsureCount(0, true);
  for (int i = 0;; ++i) {
    EnsureCount(i + 1, false);
    m_Objects[i]->object->SetActive(true);
    if (!visit(*m_Objects[i], i)) return;
  }
}

}  // namespace game

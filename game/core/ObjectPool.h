#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Copies of one object that are used again once they are inactive.
class ObjectPool : public Component {
public:
  Ref<SceneObject> prefab;
  int initialSize = 24, reallocationSize = 24;  // how many it makes at first, and whenever all are in use
  Ref<SceneObject> GetNext();                   // one that was inactive, activated
  template <class T> Ref<T> GetNext() { return GetNext()->Get<T>(); }
  const std::vector<Ref<SceneObject>>& Objects() const { return m_objects; }
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void Grow(int count);
  std::vector<Ref<SceneObject>> m_objects;
  size_t m_last = 0;
};

}  // namespace game

#pragma once
#include <map>
#include <string>

#include "engine/scene/PerRun.h"
#include "game/core/SimpleObjectPoolWrapper.h"

namespace game {

class PoolSceneObject;

// Hands out copies of templates and takes them back. All fronts with the same extension share their copies.
class Pool {
public:
  static inline PerRun<std::map<std::string, Ptr<PoolSceneObject>>> SceneObjectPools;
  std::string PrefabIdExt;

  template <class T> Ref<T> Instantiate(const Ref<T>& original, const CopyOptions& options = {}) {  // T: SceneObject or a component
    const Ref<SceneObject> copy = TakeCopy(ObjectOf(original), options);
    if constexpr (std::is_base_of_v<SceneObject, T>)
      return copy;
    else
      return copy ? copy->Get<T>() : Ref<T>();
  }
  template <class T> void Destroy(const Ref<T>& instance) { TakeBack(ObjectOf(instance)); }
  template <class T> void AddInstance(const Ref<T>& instance) { Keep(ObjectOf(instance)); }  // as it is
  template <class T> void FillInstances(const std::vector<Ref<T>>& instances) {
    for (const Ref<T>& instance : instances) AddInstance(instance);
  }
  template <class T> void ClearPool(const Ref<T>& instance) { DropPool(ObjectOf(instance)); }  // a template or one of its copies
  static void RemoveGamePools(const std::string& prefabIdExt);                                 // forgets them, with all that they lent
  static void ClearAll();

private:
  std::string KeyOf(const SceneObject&) const;
  PoolSceneObject& CreateOrGetPool(const Ref<SceneObject>&);
  Ref<SceneObject> TakeCopy(const Ref<SceneObject>& original, const CopyOptions&);
  void TakeBack(const Ref<SceneObject>&), Keep(const Ref<SceneObject>&), DropPool(const Ref<SceneObject>&);
};

// Hands its object back some seconds after it was enabled.
class PoolObjectDestroyer : public Component {
public:
  float lifetime = 0;
  void Describe(Fields&) override;

private:
  void OnEnabled() override { _currentLifetime = 0; }
  void OnLateFrame() override;
  Pool _pool;
  float _currentLifetime = 0;
};

}  // namespace game

#pragma once
#include "game/ui/PoolObject.h"

namespace game {

// Tells of a copy which template it was made from.
class SceneObjectPoolReference : public Component, public IPoolable {
public:
  int PrefabID = 0;
  void Describe(Fields&) override;
};

// The copies of one template. At rest they are inactive and have no parent.
class PoolSceneObject : public PoolObjectOf<SceneObject> {
public:
  explicit PoolSceneObject(Ref<SceneObject> original) : Original(std::move(original)) { CanAutoGenerateInstances = true; }
  const Ref<SceneObject> Original;
  void Recycle(Ref<SceneObject>) override;
  void Clear() override;  // also destroys the copies that are in use

private:
  Ref<SceneObject> NewObject() override;
  bool IsUsable(const Ref<SceneObject>& copy) const override { return copy && !copy->IsDoomed(); }  // others died with their scene
  void Wake(const Ref<SceneObject>& copy) override { copy->SetActive(true); }
  void Tell(const Ref<SceneObject>&, void (IPoolable::*)()) override;
};

}  // namespace game

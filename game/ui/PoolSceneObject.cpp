/*
 * Builds, rests and destroys the copies of one template, as overrides that PoolObjectOf calls from
 * CreateAs and Recycle.
 */
#include "game/ui/PoolSceneObject.h"

namespace game {

Ref<SceneObject> PoolSceneObject::NewObject() {
  if (!Original) throw Error("the template of a pool cannot be null");
  std::erase_if(ActiveInstances, [](const Ref<SceneObject>& copy) { return !copy; });  // these died with their scene
  // The number for the name: with 2 copies in use and none at rest the next is called "# 2".
  const size_t count = ActiveInstances.size() + InactiveInstances.size();
  const Ref<SceneObject> copy = Instantiate(Original);
  copy->name = Original->name + " # " + std::to_string(count);
  // Pool::KeyOf reads this id to lead the copy back to this pool.
  if (!copy->Get<SceneObjectPoolReference>()) copy->Add<SceneObjectPoolReference>()->PrefabID = Original.ObjectId();
  return copy;
}

void PoolSceneObject::Recycle(Ref<SceneObject> copy) {
  if (copy) {
    // Comes before the base class looks for the copy, so one that isn't in use here is switched
    // off and detached too.
    copy->SetActive(false);
    copy->transform->SetParent({}, false);
  }
  PoolObjectOf::Recycle(std::move(copy));
}

void PoolSceneObject::Clear() {
  for (const Ref<SceneObject>& copy : AllInstances()) Destroy(copy);
  PoolObjectOf::Clear();
}

void PoolSceneObject::Tell(const Ref<SceneObject>& copy, void (IPoolable::*what)()) {
  for (const Ref<IPoolable>& part : copy->GetAll<IPoolable>()) ((*part).*what)();
}

void SceneObjectPoolReference::Describe(Fields& fields) { fields(NAMED(PrefabID)); }

}  // namespace game

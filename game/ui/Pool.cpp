/*
 * Keeps one pool of copies for each key and finds it in a map that all fronts share. The public
 * templates of Pool end in TakeCopy, TakeBack, Keep and DropPool here, which log an empty
 * reference and do nothing more. PoolSceneObject does the building and resting of copies.
 * PoolObject::AllPools holds the pools too, which is why DropPool takes a pool out of both.
 */
#include "game/ui/Pool.h"

#include "engine/base/Time.h"
#include "game/ui/PoolObject.h"
#include "game/ui/PoolSceneObject.h"

namespace game {

static bool IsGiven(const Ref<SceneObject>& object, std::string_view error) {
  if (!object) Log::Write(LogType::Error, std::string(error));
  return bool(object);
}

std::string Pool::KeyOf(const SceneObject& object) const {  // a template and its copies have one key
  // A copy of template 42 carries PrefabID 42, so both give "42_" and the extension.
  const Ref<SceneObjectPoolReference> reference = object.Get<SceneObjectPoolReference>();
  return std::to_string(reference ? reference->PrefabID : object.ObjectId()) + "_" + PrefabIdExt;
}

PoolSceneObject& Pool::CreateOrGetPool(const Ref<SceneObject>& original) {
  Ptr<PoolSceneObject>& pool = (*SceneObjectPools)[KeyOf(*original)];
  if (!pool) pool = Make<PoolSceneObject>(original);
  return *pool;
}

Ref<SceneObject> Pool::TakeCopy(const Ref<SceneObject>& original, const CopyOptions& options) {
  if (!IsGiven(original, "[Pool:Instantiate()] -> Prefab cant be null.")) return {};
  const Ref<SceneObject> copy = CreateOrGetPool(original).CreateAs();
  Transform& place = *copy->transform;
  if (options.parent) place.SetParent(options.parent);
  // SetPose wants both values, so the one not given is read from the copy after it got its parent.
  if (options.position || options.rotation)
    place.SetPose(options.position.value_or(place.Position()), options.rotation.value_or(place.Rotation()));
  return copy;
}

void Pool::TakeBack(const Ref<SceneObject>& instance) {
  if (!IsGiven(instance, "[Pool:Destroy()] -> Instance cant be null.")) return;
  const auto pool = SceneObjectPools->find(KeyOf(*instance));
  // The temporary Ptr holds the pool during Recycle, even if a part's OnRecycle drops it from the
  // map.
  if (pool != SceneObjectPools->end()) Ptr(pool->second)->Recycle(instance);
}

void Pool::Keep(const Ref<SceneObject>& instance) {
  if (IsGiven(instance, "[Pool:AddInstance()] -> Instance cant be null.")) CreateOrGetPool(instance).AddInstance(instance);
}

void Pool::DropPool(const Ref<SceneObject>& instance) {
  if (!IsGiven(instance, "[Pool:ClearPool()] -> Instance cant be null.")) return;
  const auto place = SceneObjectPools->find(KeyOf(*instance));
  if (place == SceneObjectPools->end()) return;
  // Held here, as both erasures give up their references before Clear still needs the pool.
  const Ptr<PoolSceneObject> pool = place->second;
  SceneObjectPools->erase(place);
  std::erase(*PoolObject::AllPools, Ptr<PoolObject>(pool));
  pool->Clear();
}

void Pool::RemoveGamePools(const std::string& prefabIdExt) {
  std::erase_if(*SceneObjectPools, [&](const auto& pool) { return pool.first.find(prefabIdExt) != std::string::npos; });
}

void Pool::ClearAll() {
  PoolObject::ClearAllPools();
  SceneObjectPools->clear();
}

void PoolObjectDestroyer::Describe(Fields& fields) { fields(NAMED(lifetime)); }

void PoolObjectDestroyer::OnLateFrame() {
  _currentLifetime += Time::delta;
  // Going back switches the object off, and OnEnabled starts the count at 0 when it is lent again.
  if (_currentLifetime > lifetime) _pool.Destroy(object);
}

}  // namespace game

#pragma once
#include <algorithm>
#include <deque>
#include <type_traits>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/PerRun.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Hears what a pool does with it: a component of a pooled scene object, or a pooled plain object itself.
struct IPoolable {
  virtual ~IPoolable() = default;
  virtual void OnConstruct() {}  // it has just been built
  virtual void OnCreate() {}     // handed out
  virtual void OnRecycle() {}    // taken back
};

// Base of all pools.
class PoolObject : public Object {
public:
  static inline PerRun<std::vector<Ptr<PoolObject>>> AllPools;
  PoolObject() { AllPools->push_back(this); }
  virtual void Clear() = 0;
  static void ClearAllPools() {
    for (const Ptr<PoolObject>& pool : std::exchange(*AllPools, {})) pool->Clear();
  }
};

// Hands things out and takes them back, the oldest first.
template <class T> class PoolObjectOf : public PoolObject {
public:
  using Item = std::conditional_t<std::is_base_of_v<SceneObject, T>, Ref<T>, Ptr<T>>;  // a scene object belongs to its scene
  static inline PerRun<Ref<PoolObjectOf>> Instance;                                    // the one made last
  bool CanAutoGenerateInstances = std::is_default_constructible_v<T>;
  std::vector<Item> ActiveInstances;
  std::deque<Item> InactiveInstances;

  PoolObjectOf() { *Instance = this; }
  std::vector<Item> AllInstances() const {
    std::vector<Item> all = ActiveInstances;
    all.insert(all.end(), InactiveInstances.begin(), InactiveInstances.end());
    return all;
  }
  Item CreateAs() {  // none: all are out, and it can't build more
    Item item = TakeSpare();
    if (!item) {
      if (!CanAutoGenerateInstances) return {};
      item = NewObject();
      Tell(item, &IPoolable::OnConstruct);
    }
    ActiveInstances.push_back(item);
    Wake(item);
    Tell(item, &IPoolable::OnCreate);
    return item;
  }
  virtual void Recycle(Item item) {
    if (!item) return Log::Write(LogType::Warning, "[PoolObject:Recycle()] -> Instance cannot be null.");
    const auto place = std::find(ActiveInstances.rbegin(), ActiveInstances.rend(), item);  // lists give back their last one first
    if (place == ActiveInstances.rend())
      return Log::Write(LogType::Warning, "[PoolObject:Recycle()] -> ActiveInstance does not contains the instance.");
    ActiveInstances.erase(std::next(place).base());
    InactiveInstances.push_back(item);
    Tell(item, &IPoolable::OnRecycle);
  }
  static void RecycleInstance(Item item) {
    if (*Instance) (*Instance)->Recycle(std::move(item));
  }
  void AddInstance(Item item) { InactiveInstances.push_back(std::move(item)); }
  void FillInstances(const std::vector<Item>& items) { InactiveInstances.insert(InactiveInstances.end(), items.begin(), items.end()); }
  void Clear() override {
    ActiveInstances.clear();
    InactiveInstances.clear();
    *Instance = nullptr;
  }

protected:
  virtual Item NewObject() {
    if constexpr (std::is_default_constructible_v<T>)
      return Make<T>();
    else
      return {};
  }
  virtual bool IsUsable(const Item&) const { return true; }
  virtual void Wake(const Item&) {}
  virtual void Tell(const Item& item, void (IPoolable::*what)()) {
    if (IPoolable* poolable = dynamic_cast<IPoolable*>(item.Get())) (poolable->*what)();
  }

private:
  Item TakeSpare() {
    while (!InactiveInstances.empty()) {
      Item item = std::move(InactiveInstances.front());
      InactiveInstances.pop_front();
      if (IsUsable(item)) return item;
    }
    return {};
  }
};

}  // namespace game

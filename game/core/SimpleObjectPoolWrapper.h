#pragma once
#include <optional>

#include "engine/scene/Recycler.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

inline Ref<SceneObject> ObjectOf(const Ref<SceneObject>& object) { return object; }
template <class T> Ref<SceneObject> ObjectOf(const Ref<T>& component) { return component ? component->object : nullptr; }

// A pool of copies of one object, kept below a holder of their own.
template <class T> class SimpleObjectPoolWrapper {
public:
  SimpleObjectPoolWrapper(Ref<T> originalObject, int defaultCapacity, int maxSize, bool collisionCheck)
      : m_OriginalObject(std::move(originalObject)),
        m_DefaultCapacity(defaultCapacity),
        m_MaxSize(maxSize),
        m_CollisionCheck(collisionCheck) {
    Init();
  }
  virtual ~SimpleObjectPoolWrapper() = default;
  SimpleObjectPoolWrapper(const SimpleObjectPoolWrapper&) = delete;
  SimpleObjectPoolWrapper& operator=(const SimpleObjectPoolWrapper&) = delete;

  Ref<T> Get() {
    Init();
    return m_Pool->Take();
  }
  void Release(Ref<T> element) { m_Pool->Return(std::move(element)); }  // with the check on, throws when it is back already
  Ref<Transform> Parent() const { return m_Parent; }

protected:
  virtual Ref<T> Create() { return Instantiate(m_OriginalObject, {.parent = m_Parent}); }
  virtual void OnGet(Ref<T>) = 0;
  virtual void OnRelease(Ref<T>) = 0;
  virtual void OnDestroy(Ref<T>) = 0;

  Ref<T> m_OriginalObject;
  Ref<Transform> m_Parent;

private:
  void Init();
  int m_DefaultCapacity, m_MaxSize;
  bool m_CollisionCheck;
  std::optional<Recycler<Ref<T>>> m_Pool;
};

// Its copies are active while they are taken.
template <class T> class SimpleComponentPool : public SimpleObjectPoolWrapper<T> {
public:
  using SimpleObjectPoolWrapper<T>::SimpleObjectPoolWrapper;

protected:
  Ref<T> Create() override { return Instantiate(this->m_OriginalObject, {.parent = this->m_Parent, .active = false}); }
  void OnGet(Ref<T> element) override { ObjectOf(element)->SetActive(true); }
  void OnRelease(Ref<T> element) override {
    ObjectOf(element)->SetActive(false);
    element->transform->SetParent(this->m_Parent);
  }
  void OnDestroy(Ref<T> element) override { Destroy(ObjectOf(element)); }
};

template <class T> void SimpleObjectPoolWrapper<T>::Init() {
  if (m_Pool) return;
  m_Parent = SceneObject::Make(ObjectOf(m_OriginalObject)->name + "_Pool")->transform;
  m_Pool.emplace(typename Recycler<Ref<T>>::Actions{.make = [this] { return Create(); },
                                                    .taken = [this](Ref<T>& element) { OnGet(element); },
                                                    .returned = [this](Ref<T>& element) { OnRelease(element); },
                                                    .discarded = [this](Ref<T>& element) { OnDestroy(element); }},
                 m_MaxSize, m_CollisionCheck);
}

}  // namespace game

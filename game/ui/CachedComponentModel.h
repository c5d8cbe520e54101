/*
 * Finds a component on an object, or adds it on request, and hands out the kept reference from
 * then on.
 */
#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Looks a component up once.
template <class T> class CachedComponentModel {
public:
  const Ref<T>& Value() const { return cachedComponent; }
  const Ref<T>& Initialize(const Ref<Component>& component, bool addIfNotFound) { return Initialize(component->object, addIfNotFound); }
  const Ref<T>& Initialize(const Ref<SceneObject>& object, bool addIfNotFound) {
    // A filled cache wins: a later call with another object still returns the first one's
    // component.
    if (!cachedComponent) cachedComponent = object->template Get<T>();
    if (!cachedComponent && addIfNotFound) cachedComponent = object->template Add<T>();
    return cachedComponent;
  }

private:
  Ref<T> cachedComponent;
};

}  // namespace game

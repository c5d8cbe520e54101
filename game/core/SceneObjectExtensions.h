/*
 * Gathers shortcuts for searching, marking, animating and destroying parts of the scene, along
 * with small components that content can attach. The helper structs hold no state and pass their
 * work to the engine or to each other. Searches by tag walk the child transforms themselves and
 * leave out the object they start from. The templates have their bodies here because each user has
 * to instantiate them.
 */
#pragma once
#include <optional>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

struct SceneObjectExtensions {
  static std::optional<Bounds> CalculateBounds(const SceneObject&);  // around all that is drawn there, but for particles
  static void SetLayerRecursive(SceneObject&, int layer);
  static void SetLayerAndTagRecursive(SceneObject&, int layer, const std::string& tag);
  template <class T> static Ref<T> GetComponentInChildrenRecursive(const SceneObject& object, bool includeInactive = false) {
    return object.GetBelow<T>(includeInactive);
  }
  template <class T> static std::vector<Ref<T>> GetComponentsInChildrenRecursive(const SceneObject& object) {  // inactive ones too
    return object.GetAllBelow<T>(true);
  }
  // Looks at direct children only.
  template <class T> static Ref<T> FindComponentInChildWithTag(const SceneObject&, std::string_view tag);  // of the first such child
  template <class T> static std::vector<Ref<T>> FindComponentsInChildrenWithTag(const SceneObject&, std::string_view tag,
                                                                                bool recursive = true);  // may hold nones
};

struct ComponentExtensions {
  // Looks on the component's own object and adds a T only if there is none, so a second call finds
  // the first one's result.
  template <class T> static Ref<T> GetOrAddComponent(const Component& component) {
    const Ref<T> found = component.Get<T>();
    return found ? found : component.object->Add<T>();
  }
  template <class T> static bool TryGetComponentInChildren(const Component& component, Ref<T>& found, bool includeInactive = false) {
    // The assignment is intended: found is overwritten in either case and holds none when the
    // answer is false.
    return bool(found = component.object->GetBelow<T>(includeInactive));
  }
};

struct TransformExtensions {  // without a duration they act at once and give no tween
  static constexpr float DefaultDuration = 0.175f;
  static Ptr<Tween> ChangeScale(Transform&, Vec3 target, float duration = DefaultDuration, float delay = 0, Easing ease = Ease::OutQuad);
  static Ptr<Tween> ChangePosition(Transform&, Vec3 target, float duration = DefaultDuration, float delay = 0, Easing ease = Ease::OutQuad);
  static void ChangeScale(const std::vector<Ref<Transform>>&, Vec3 scale);
  static void ScaleAnimated(const std::vector<Ref<Transform>>&, Vec3 scale, float duration, float delay = 0);
  static void ChangeAllLayers(Transform& transform, int layer) { SceneObjectExtensions::SetLayerRecursive(*transform.object, layer); }
  // Covers the transform's own object and everything below it, inactive ones included.
  template <class T> static void DestroyAll(Transform& transform) {  // the components, not their objects
    for (const Ref<T>& component : transform.object->GetAllBelow<T>(true)) Destroy(component);
  }
};

struct ParticleSystemExtensions {
  static void ToggleEmissionRecursive(const ParticleSystem&, bool enabled);  // and of all below
};

struct SceneObjectUtils {
  static void SafeDestroy(Ref<Object> object) { Destroy(std::move(object)); }
};

// Removes its whole object as soon as it is created, not just itself.
class DestroyOnAwake : public Component {
  void OnCreated() override { Destroy(object); }
};

class SceneObjectActivator : public Component {  // for what content calls
public:
  void SetActive(bool value) { object->SetActive(value); }
  // The opposite of SetActive, for an event that passes a flag with the reverse meaning: true
  // hides the object.
  void SetInactive(bool value) { object->SetActive(!value); }
  void Describe(Fields&) override;
};

// Switches both lists once, when it is created; later changes to the lists have no effect.
class PlatformObjectEnabler : public Component {  // shows what is meant for this platform
public:
  std::vector<Ref<SceneObject>> iOSObjects, androidObjects;
  void Describe(Fields&) override;

private:
  void OnCreated() override;
};

// ---- Longer ones

template <class T> Ref<T> SceneObjectExtensions::FindComponentInChildWithTag(const SceneObject& object, std::string_view tag) {
  // The first child with the tag settles the search: if it has no T, the answer is none, even if a
  // later child with the tag has one.
  for (const Ref<Transform>& child : object.transform->Children())
    if (child->object->tag == tag) return child->object->Get<T>();
  return {};
}

template <class T> std::vector<Ref<T>> SceneObjectExtensions::FindComponentsInChildrenWithTag(const SceneObject& object,
                                                                                              std::string_view tag, bool recursive) {
  std::vector<Ref<T>> all;
  for (const Ref<Transform>& child : object.transform->Children()) {
    // A child with the tag but no T adds a none, so check each entry before use.
    if (child->object->tag == tag) all.push_back(child->object->Get<T>());
    if (!recursive) continue;
    // The inner call leaves recursive at its default of true and so goes all the way down. A child
    // comes before what lies below it, and that before the next child.
    for (const Ref<T>& below : FindComponentsInChildrenWithTag<T>(*child->object, tag)) all.push_back(below);
  }
  return all;
}

}  // namespace game

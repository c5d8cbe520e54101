/*
 * Carries out the helpers that measure, mark and animate scene objects. Layers and tags are spread
 * by walking the child transforms, while bounds and particle emission use the engine's own search
 * below an object. Animated changes of scale and position meet in Change, which either starts a
 * tween or sets the value at once.
 */
#include "game/core/SceneObjectExtensions.h"

namespace game {

std::optional<Bounds> SceneObjectExtensions::CalculateBounds(const SceneObject& object) {
  // Stays empty if nothing is drawn, so callers can tell that from a box of no size.
  std::optional<Bounds> all;
  for (const Ref<Renderer>& renderer : object.GetAllBelow<Renderer>()) {
    if (renderer.As<ParticleSystem>()) continue;
    // The first box is taken as it is. Growing a default box instead could pull in a point where
    // nothing is drawn.
    if (all)
      all->Add(renderer->WorldBounds());
    else
      all = renderer->WorldBounds();
  }
  return all;
}

// Sets the object itself, then each child with all below it, and overwrites whatever layers they
// had.
void SceneObjectExtensions::SetLayerRecursive(SceneObject& object, int layer) {
  object.layer = layer;
  for (const Ref<Transform>& child : object.transform->Children()) SetLayerRecursive(*child->object, layer);
}

void SceneObjectExtensions::SetLayerAndTagRecursive(SceneObject& object, int layer, const std::string& tag) {
  object.layer = layer;
  object.tag = tag;
  for (const Ref<Transform>& child : object.transform->Children()) SetLayerAndTagRecursive(*child->object, layer, tag);
}

// With a duration of zero or less the delay is ignored too, and the pointer returned is empty;
// check it before using the tween.
static Ptr<Tween> Change(Property<Vec3> property, Vec3 target, float duration, float delay, Easing ease) {
  if (duration > 0) return Tween::To(std::move(property), target, duration, {.delay = delay, .ease = std::move(ease)});
  property.set(target);
  return {};
}

Ptr<Tween> TransformExtensions::ChangeScale(Transform& transform, Vec3 target, float duration, float delay, Easing ease) {
  return Change(ScaleOf(transform), target, duration, delay, std::move(ease));
}

Ptr<Tween> TransformExtensions::ChangePosition(Transform& transform, Vec3 target, float duration, float delay, Easing ease) {
  return Change(LocalPositionOf(transform), target, duration, delay, std::move(ease));
}

void TransformExtensions::ChangeScale(const std::vector<Ref<Transform>>& transforms, Vec3 scale) {
  for (const Ref<Transform>& transform : transforms)
    if (transform) transform->SetLocalScale(scale);
}

// Each transform gets a tween of its own, and none is handed back. OutBack runs a little past the
// target before it settles.
void TransformExtensions::ScaleAnimated(const std::vector<Ref<Transform>>& transforms, Vec3 scale, float duration, float delay) {
  for (const Ref<Transform>& transform : transforms)
    if (transform) ChangeScale(*transform, scale, duration, delay, Ease::OutBack);
}

void ParticleSystemExtensions::ToggleEmissionRecursive(const ParticleSystem& particleSystem, bool enabled) {
  // Reaches systems on inactive objects too, so they have the right state when they are shown
  // later.
  for (const Ref<ParticleSystem>& system : particleSystem.object->GetAllBelow<ParticleSystem>(true)) system->emitting = enabled;
}

void PlatformObjectEnabler::Describe(Fields& fields) { fields(NAMED(iOSObjects))(NAMED(androidObjects)); }

void PlatformObjectEnabler::OnCreated() {
  for (const Ref<SceneObject>& one : iOSObjects) one->SetActive(false);
  // Runs second, so an object in both lists ends up active.
  for (const Ref<SceneObject>& one : androidObjects) one->SetActive(true);
}

void SceneObjectActivator::Describe(Fields& fields) {
  fields.Operation<&SceneObjectActivator::SetActive>("SetActive").Operation<&SceneObjectActivator::SetInactive>("SetInactive");
}

}  // namespace game

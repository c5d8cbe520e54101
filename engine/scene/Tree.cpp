#include "engine/scene/Tree.h"

#include <algorithm>

#include "engine/scene/Hooks.h"
#include "engine/scene/PartIndex.h"
#include "engine/scene/TypeList.h"

namespace engine {

Ref<SceneObject> Tree::Add(std::string name, Transform* parent, Scene* scene, const Type& place) {
  Ptr<SceneObject> object = Make<SceneObject>();
  object->m_self = object;
  object->name = std::move(name);
  AddPart(*object, place);
  Link(*object, parent, scene);
  return object;
}

Ref<Component> Tree::AddPart(SceneObject& object, const Type& type, std::string name) {
  Ptr<Component> part = MakeComponent(type);
  part->m_type = &type;
  PartIndex::Add(*part);
  part->m_name = std::move(name);
  part->object = &object;
  if (!object.transform) object.transform = Ref<Component>(part).As<Transform>();
  part->transform = object.transform;
  object.m_components.push_back(part);
  ++object.m_partsRevision;
  if (type.facts.hooks & Hooks::Moved) object.transform->MarkHeard();
  return part;
}

Ref<Component> Tree::FindPart(const SceneObject& object, const Type& type, std::string_view name) {
  for (const Ptr<Component>& part : object.m_components)
    if (part->m_type == &type && part->m_name == name) return part;
  return {};
}

void Tree::RemovePart(Component& part) {
  part.EndLife();
  ++part.object->m_partsRevision;
  std::erase(part.object->m_components, Ptr<Component>(&part));
}

void Tree::Link(SceneObject& object, Transform* parent, Scene* scene) {
  object.transform->m_parent = parent;
  if (parent) {
    parent->m_children.push_back(object.transform.Get());
    if (object.transform->m_isHeard) parent->MarkHeard();
    scene = parent->object->m_scene;
    if (parent->object->m_doomed) Doom(object);
    if (parent->object->m_ending) MarkEnding(object);
  } else if (scene) {
    scene->m_roots.push_back(&object);
  }
  SetScene(object, scene);
  object.transform->OnParentChanged();
}

void Tree::Unlink(SceneObject& object) {
  if (Transform* parent = object.transform->m_parent)
    std::erase(parent->m_children, object.transform.Get());
  else if (object.m_scene)
    std::erase(object.m_scene->m_roots, Ref<SceneObject>(&object));
}

void Tree::SetScene(SceneObject& object, Scene* scene) {
  object.m_scene = scene;
  for (Transform* child : object.transform->m_children) SetScene(*child->object, scene);
}

template <class T> static void MoveWithin(std::vector<T>& list, const T& item, int index) {
  std::erase(list, item);
  list.insert(list.begin() + std::clamp(index, 0, int(list.size())), item);
}

void Tree::Reorder(SceneObject& object, int index) {
  if (object.m_doomed) return;
  if (Transform* parent = object.transform->m_parent)
    MoveWithin(parent->m_children, object.transform.Get(), index);
  else if (object.m_scene)
    MoveWithin(object.m_scene->m_roots, Ref<SceneObject>(&object), index);
}

void Tree::Doom(SceneObject& object) {
  object.m_doomed = true;
  for (Transform* child : object.transform->m_children) Doom(*child->object);
}

void Tree::MarkEnding(SceneObject& object) {
  object.m_ending = true;
  for (Transform* child : object.transform->m_children) MarkEnding(*child->object);
}

void Tree::Save(SceneObject& object) {
  object.m_doomed = object.m_ending = false;
  for (Transform* child : object.transform->m_children) Save(*child->object);
}

void Tree::MoveRoots(SceneObject& file, Scene& scene) {
  const std::vector<Ref<Transform>> roots = file.transform->Children();
  std::vector<Ref<Component>> all;
  for (const Ref<Transform>& root : roots) {
    Unlink(*root->object);
    Link(*root->object, nullptr, &scene);
    Hooks::Wake(*root->object, all);
  }
  Hooks::Settle(all);
}

}  // namespace engine

#pragma once
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/physics/Collider.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"

namespace game {
using namespace engine;

class TutorialUIElement;

// What a tutorial can point at, by id.
class TutorialService : public Object, public virtual IService {
public:
  Event<TutorialUIElement&> OnTutorialUIElementRegistered, OnTutorialUIElementUnregistered;
  bool RegisterUIElement(TutorialUIElement&);  // false: the id is taken
  bool UnregisterUIElement(TutorialUIElement&);
  bool IsUIElementRegistered(const std::string& id) const { return m_uiElementsById.Find(id) != nullptr; }
  Ref<TutorialUIElement> GetUIElement(const std::string& id) const;
  void Dispose() override { m_uiElementsById.Clear(); }

private:
  OrderedMap<std::string, Ref<TutorialUIElement>> m_uiElementsById;
};

// Tells tutorials where its object is.
class TutorialUIElement : public Component {
public:
  bool IsRegistered = false;
  const std::string& Id() const { return m_id; }
  void SetId(std::string newId);
  void OnCreated() override { Register(); }
  void OnDestroyed() override { Unregister(); }
  void Describe(Fields&) override;

private:
  void Register(), Unregister();
  std::string m_id;
};

// Darkens all but one place, and keeps the player in there: its walls stand around the lit hole in the darkness.
class Tutorial3DDarkArea : public Component {
public:
  struct Colliders {
    Ref<Collider> left, right, top, bottom;
    void Describe(Fields&);
  };
  void Show() { m_rootObject->SetActive(true); }
  void Hide() { m_rootObject->SetActive(false); }
  void OnStarted() override { Hide(); }
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void Place(const Ref<Collider>& wall, Vec3 center, Vec3 size) const;
  Ref<SceneObject> m_rootObject;
  Ref<SpriteRenderer> m_maskSprite;
  Colliders m_colliders;
  float m_wallThickness = 1, m_wallHeight = 1;
};

}  // namespace game

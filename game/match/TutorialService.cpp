/*
 * Keeps a register of elements by id, and fits four walls around a sprite. Elements enter
 * themselves when created and leave when destroyed, and each id belongs to whoever took it first.
 * The dark area doesn't depend on the register for its walls: it compares them with the mask in
 * every frame and moves those that no longer fit.
 */
#include "game/match/TutorialService.h"

#include "engine/device/Application.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"

namespace game {

bool TutorialService::RegisterUIElement(TutorialUIElement& element) {
  // The later element isn't remembered, so it doesn't take over when the first one leaves.
  if (IsUIElementRegistered(element.Id())) {
    LogChannels::Tutorial.LogWarning("There is already one UI Element with Id \"" + element.Id() + "\" registered! Ignoring.");
    return false;
  }
  m_uiElementsById[element.Id()] = &element;
  OnTutorialUIElementRegistered.Raise(element);
  return true;
}

bool TutorialService::UnregisterUIElement(TutorialUIElement& element) {
  const Ref<TutorialUIElement>* known = m_uiElementsById.Find(element.Id());
  // Compares the element itself, not just its id: one that was refused must not remove the holder
  // of that id.
  if (!known || *known != &element) return false;
  m_uiElementsById.Remove(element.Id());
  OnTutorialUIElementUnregistered.Raise(element);
  return true;
}

Ref<TutorialUIElement> TutorialService::GetUIElement(const std::string& id) const {
  if (const Ref<TutorialUIElement>* element = m_uiElementsById.Find(id)) return *element;
  LogChannels::Tutorial.LogWarning("GetUIElement: no element with id \"" + id + "\" was registered");
  return {};
}

void TutorialUIElement::Describe(Fields& f) { f(NAMED(m_id)); }

void TutorialUIElement::SetId(std::string newId) {
  // Has to come before the change, since the service finds the entry by the element's current id.
  Unregister();
  m_id = std::move(newId);
  if (object->IsActive()) Register();
}

void TutorialUIElement::Register() {
  const auto tutorials = ServiceLocator::FindGlobal<TutorialService>();
  // Stays false if the id is empty or taken, or if there is no service.
  IsRegistered = !m_id.empty() && tutorials && tutorials->RegisterUIElement(*this);
}

void TutorialUIElement::Unregister() {
  // The flag is cleared first, so a second call does nothing.
  if (!std::exchange(IsRegistered, false) || Application::IsQuitting()) return;
  if (const auto tutorials = ServiceLocator::FindGlobal<TutorialService>()) tutorials->UnregisterUIElement(*this);
}

void Tutorial3DDarkArea::Describe(Fields& f) {
  f(NAMED(m_rootObject))(NAMED(m_maskSprite))(NAMED(m_colliders))(NAMED(m_wallThickness))(NAMED(m_wallHeight));
}

void Tutorial3DDarkArea::Colliders::Describe(Fields& f) { f(NAMED(left))(NAMED(right))(NAMED(top))(NAMED(bottom)); }

void Tutorial3DDarkArea::OnFrame() {
  if (!m_maskSprite) return;
  // Centre and half size: a mask centred at x 10 with half width 4 puts the side walls at 6 and 14
  // and makes the end walls 8 long.
  const auto [c, e] = m_maskSprite->WorldBounds();
  const Vec3 side(m_wallThickness, m_wallHeight, 2 * e.z), end(2 * e.x, m_wallHeight, m_wallThickness);
  Place(m_colliders.left, {c.x - e.x, 0, c.z}, side);
  Place(m_colliders.right, {c.x + e.x, 0, c.z}, side);
  Place(m_colliders.top, {c.x, 0, c.z + e.z}, end);
  Place(m_colliders.bottom, {c.x, 0, c.z - e.z}, end);
}

void Tutorial3DDarkArea::Place(const Ref<Collider>& wall, Vec3 center, Vec3 size) const {
  if (!wall) return;
  // Each wall keeps its own height above the ground.
  center.y = wall->transform->Position().y;
  // Spares the collider a change in frames where the mask hasn't moved.
  if (wall->size == size && wall->transform->Position() == center) return;
  wall->size = size;
  wall->transform->SetPosition(center);
}

}  // namespace game

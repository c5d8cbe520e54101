/*
 * Connects a swallowed object with the power-up service: Initialize sets the type, puts the look
 * inside and subscribes to the Eaten event, which then triggers the power-up.
 */
#include "game/hole/PickablePowerup.h"

#include "engine/physics/Collider.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/Hole.h"
#include "game/hole/PowerupsService.h"

namespace game {

void PickablePowerup::Describe(Fields& f) { f(NAMED(m_visualsContent)); }

void PickablePowerup::Initialize(PowerUpType powerUpType, Ref<SceneObject> visuals) {
  m_powerUpType = powerUpType;
  if (visuals) Instantiate(visuals, {.parent = m_visualsContent});
  m_fallingObject = Get<FallingObjectBehaviour>();
  // Without a FallingObjectBehaviour on the same object nothing reports the meal, and the power-up
  // is never triggered.
  if (m_fallingObject) m_fallingObject->Eaten.Add(this, &PickablePowerup::OnEaten);
}

void PickablePowerup::OnDestroyed() {
  if (m_fallingObject) m_fallingObject->Eaten.RemoveAll(this);
}

void PickablePowerup::OnEaten(Hole&) {
  if (const auto powerups = ServiceLocator::GetSceneService<PowerupsService>()) powerups->TriggerPowerUp(m_powerUpType);
  // The swallowed object takes no further part in collisions.
  if (const Ref<Collider> collider = Get<Collider>()) collider->SetEnabled(false);
}

}  // namespace game

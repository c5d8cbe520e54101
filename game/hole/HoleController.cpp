/*
 * Drives the player's hole as a physics body. OnStarted fetches the services, the body and the
 * camera and notes the starting height; OnPhysicsStep then turns the input from Steering into a
 * heading and a velocity, holds that height and times the haptic pulses. CanMove decides whether
 * the hole is driven or held still.
 */
#include "game/hole/HoleController.h"

#include "engine/device/Input.h"
#include "engine/physics/Collider.h"
#include "game/core/EditorConstants.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/CameraManager.h"
#include "game/feel/HapticFeedback.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/HolePhysicsRevampConfig.h"

namespace game {

Ref<HolePhysicsRevampConfig> HoleJoystickControllerPhysicsBased::HolePhysicsRevampConfig() const {
  return m_gameConfigsService ? m_gameConfigsService->HolePhysicsRevampConfig : Ref<game::HolePhysicsRevampConfig>();
}

void HoleJoystickControllerPhysicsBased::OnStarted() {
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  ServiceLocator::TryGetSceneService(m_gameConfigsService);
  m_holeRigidbody = m_hole->CachedRigidbody();
  m_holeRigidbody->kinematic = false;
  m_holeRigidbody->freezeRotation = m_holeRigidbody->freezeY = true;
  if (const Ref<game::HolePhysicsRevampConfig> physics = HolePhysicsRevampConfig()) m_holeRigidbody->mass = physics->HoleMass;
  m_camera = FindFirst<CameraManager>();
  m_holeInitialY = transform->Position().y;
}

void HoleMovementCollisionsWorkaround::OnContact(const Contact& contact) {
  if (contact.object.tag == EditorConstants::Tags::HOLE_MOVE) Physics::Ignore(contact.collider, *m_moveCollider);
}

void HoleMovementCollisionsWorkaround::Describe(Fields& f) { f(NAMED(m_moveCollider)); }

Vec3 Steering() {
  Vec2 axes = Input::axes;
  axes.x += float(Input::IsHeld(Key::Right)) - float(Input::IsHeld(Key::Left));
  axes.y += float(Input::IsHeld(Key::Up)) - float(Input::IsHeld(Key::Down));
  // Right and Up together give (1, 1), 1.41 long, which shrinks to about (0.71, 0.71), so
  // diagonals aren't faster. A stick pushed halfway stays at 0.5, since the divisor is at least 1.
  axes /= std::max(1.f, glm::length(axes));
  return {axes.x, 0, axes.y};
}

void HoleJoystickControllerPhysicsBased::OnPhysicsStep() {
  m_holeRigidbody->interpolate = CanMove;
  const Vec3 place = m_holeRigidbody->transform->Position();
  m_holeRigidbody->transform->SetPosition({place.x, m_holeInitialY, place.z});  // whatever falls in pushes it down
  const bool isPaused = m_gameSessionService && m_gameSessionService->GameIsPaused();
  // The velocity is cleared at each step, not once, so a push from another body can't set a held
  // hole drifting.
  if (!CanMove) return m_holeRigidbody->SetVelocity(Vec3(0));

  const Vec3 direction = glm::angleAxis(glm::radians(m_camera ? m_camera->GetAngle() : 0), Vec3(0, 1, 0)) * Steering();
  // Zero angle faces along Z: a direction of (1, 0, 0) gives atan2(1, 0), a quarter turn. Without
  // input the last heading stays.
  if (direction.x != 0 || direction.z != 0) m_hole->SetRotation(glm::angleAxis(std::atan2(direction.x, direction.z), Vec3(0, 1, 0)));
  const Ref<game::HolePhysicsRevampConfig> physics = HolePhysicsRevampConfig();
  const float speed = m_hole->IsDead || isPaused ? 0 : m_hole->Speed() * (physics ? physics->PlayerHoleBaseSpeed : 10);
  m_holeRigidbody->SetVelocity(direction * speed);
  // Standing still, dying or pausing starts the count again, so a pulse comes after each full
  // second of unbroken movement.
  m_movedFor = speed > 0 && glm::length(direction) > 0 ? m_movedFor + Time::delta : 0;
  if (m_movedFor < 1) return;
  m_movedFor = 0;
  HapticFeedback::OnMovement();
}

void HoleController::Describe(Fields& f) { f(NAMED(CanMove)); }

}  // namespace game

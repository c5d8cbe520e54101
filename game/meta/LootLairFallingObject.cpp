/*
 * Drives one falling object from its drop to the point where it no longer needs physics. OnContact
 * reports the first real impact and switches bodies between dynamic and kinematic by chance.
 * OnPhysicsStep waits for that impact, then times how long the object rests, makes it kinematic,
 * and later destroys its body. Each change of status goes through ForcePhysicStatus, so listeners
 * hear of it once.
 */
#include "game/meta/LootLairFallingObject.h"

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/core/LogChannels.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/meta/LootLairPremadePile.h"

namespace game {

using Status = LootLairFallingObjectPhysicsStatus;
using CollisionType = LootLairFallingObjectCollisionType;

void LootLairFallingObjectSettings::Describe(Fields& f) {
  f(NAMED(kinematicWhenCollidingWithPile))(NAMED(dynamicAfterBeingKinematic))(NAMED(secondsBeingStableToBecomeKinematic));
  f(NAMED(secondsBeingKinematicToDestroyRigidBody));
}

void LootLairFallingObject::Describe(Fields& f) { f(NAMED(m_lootLairFallingObjectSettings))(NAMED(m_rigidBody)); }

void LootLairFallingObject::ForcePhysicStatus(Status status) {
  // The new status is stored before the event, so a listener that asks for it gets the new one.
  // Setting the same status again raises nothing.
  const Status before = std::exchange(m_physicsStatus, status);
  if (before != status) PhysicsStatusChanged.Raise(before, status);
}

// Takes a body rather than using its own, because OnContact also wakes the other object in a
// contact. The status follows only if that body carries this component.
void LootLairFallingObject::SetIsKinematic(RigidBody& body, bool value) {
  body.kinematic = value;
  if (const Ref<LootLairFallingObject> thing = body.Get<LootLairFallingObject>())
    thing->ForcePhysicStatus(value ? Status::Kinematic : Status::Dynamic);
}

// Needs the rigid body, so it can't be called once DestroyRigidBody has run.
bool LootLairFallingObject::IsStableObject() const { return glm::length(m_rigidBody->Velocity()) <= VELOCITY_TO_CONSIDER_STABLE; }

void LootLairFallingObject::DestroyRigidBody() {
  Destroy(m_rigidBody);
  m_rigidBody = nullptr;
  ForcePhysicStatus(Status::Static);
}

void LootLairFallingObject::OnStarted() { m_heightCreationDistance = transform->Position().y; }

void LootLairFallingObject::OnPhysicsStep() {
  // No resting time is counted before the first impact. If none is noticed for 20 seconds, the
  // object is treated as landed, without the event, sound or haptics, so that it can still come to
  // rest.
  if (!m_impactCollisionDetected) {
    m_secondsWorkaroundCollisionDetected += Time::delta;
    if (m_secondsWorkaroundCollisionDetected < MAX_SECONDS_COLLISION_NOT_DETECTED) return;
    LogChannels::LootLair.LogWarning("[" + object->name + "] Apply workaround to collision not detected");
    m_impactCollisionDetected = true;
  }
  if (!m_rigidBody) return;
  // Read from the body on each step, since a hit by another object may have made it dynamic again.
  // The kinematic time then restarts from 0.
  if (m_rigidBody->kinematic) {
    m_secondsBeingKinematic += Time::delta;
    if (m_secondsBeingKinematic > m_lootLairFallingObjectSettings->secondsBeingKinematicToDestroyRigidBody) DestroyRigidBody();
    return;
  }
  m_secondsBeingKinematic = 0;
  // Only unbroken rest counts: one step above the stable speed puts the timer back to 0.
  m_secondsBeingDynamicButStable = IsStableObject() ? m_secondsBeingDynamicButStable + Time::delta : 0;
  if (m_secondsBeingDynamicButStable <= m_lootLairFallingObjectSettings->secondsBeingStableToBecomeKinematic) return;
  SetIsKinematic(*m_rigidBody, true);
  m_secondsBeingDynamicButStable = 0;
}

void LootLairFallingObject::OnContact(const Contact& contact) {
  const std::string& tag = contact.collider.object->tag;
  if (tag == LootLairPremadePile::LOOT_LAIR_PREMADE_PILE_TAG) {
    TestFirstImpact(contact, CollisionType::Pile);
    // This chance is drawn on each reported contact with the pile, whether or not it counted as
    // the first impact.
    if (m_rigidBody && Random::Range(0.f, 1.f) < m_lootLairFallingObjectSettings->kinematicWhenCollidingWithPile)
      SetIsKinematic(*m_rigidBody, true);
  } else if (tag == LOOT_LAIR_FALLING_OBJECT_TAG) {
    TestFirstImpact(contact, CollisionType::OtherObject);
    if (contact.body && contact.body->kinematic && Random::Range(0.f, 1.f) < m_lootLairFallingObjectSettings->dynamicAfterBeingKinematic)
      SetIsKinematic(*contact.body, false);
  } else {
    TestFirstImpact(contact, CollisionType::Unknown);
  }
}

void LootLairFallingObject::TestFirstImpact(const Contact& contact, CollisionType type) {
  if (m_impactCollisionDetected || contact.velocity.y >= 0) return;
  const float speed = glm::length(contact.relativeVelocity);
  // The relative velocity must point mostly upwards, within 60 degrees of vertical. For (3, 4, 0)
  // the speed is 5 and 4 / 5 = 0.8 passes; for (4, 2, 0) it is about 4.47 and 0.45 fails.
  if (speed <= MIN_MAGNITUDE_IMPACT_VELOCITY || contact.relativeVelocity.y / speed <= 0.5f) return;
  // An object created at height 20 has to be at 5 or lower before an impact counts.
  if (m_heightCreationDistance - transform->Position().y < MIN_HEIGHT_DISTANCE_FROM_CREATION) return;
  FirstImpactCollisionDetected.Raise(type, contact.point, contact.normal);
  m_impactCollisionDetected = true;
  if (!FeedbacksAllowed) return;
  HapticFeedback::OnLootLairObjectHit();
  PlayRandomLootLairSound();
}

void LootLairFallingObject::PlayRandomLootLairSound() {
  SoundManager::PlaySound(LOOT_LAIR_SOUNDS[Random::Range(0, int(std::size(LOOT_LAIR_SOUNDS)))]);
}

}  // namespace game

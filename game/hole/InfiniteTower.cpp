/*
 * Lets a tower sink into the player's hole while a few floors pass for endlessly many. OnFrame
 * waits until the hole has the required level and is underneath, then StartFalling hands the tower
 * to physics and the hole is drawn under its base. From then on OnPhysicsStep raises OnFakeEat
 * whenever a floor has gone under and lifts the tower by one floor. After End the floors go for
 * good, and OnTopEaten closes the sequence.
 */
#include "game/hole/InfiniteTower.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/VectorExtensions.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"

namespace game {

static constexpr float EatDistance = 3, CoolPositionDistance = 0.1f, ApproachSpeed = 5, DisableRigidbodyBelowY = -3000;

void InfiniteTower::OnCreated() {
  m_rigidbody = object->Get<RigidBody>();
  if (m_fakeTowers.size() >= 2) m_towerFloorHeight = m_fakeTowers[1]->LocalPosition().y - m_fakeTowers[0]->LocalPosition().y;
  if (m_towerFloorHeight <= 0) LogChannels::Default.LogError("InfiniteTower: it needs at least two floors, one above the other");
  ServiceLocator::TryGetSceneService(m_gameSessionService);
}

void InfiniteTower::OnFrame() {
  if (!Hole) return;
  if (m_falling) {  // the hole slides under its base
    Transform& hole = *Hole->HoleMovementTransform();
    const Vec3 along = (transform->Position() - hole.Position()) * Vec3(1, 0, 1);
    // Covers a share of the distance left: 0.1 in a frame of 0.02 seconds. The cap of 1 keeps a
    // long frame from carrying the hole past the tower.
    if (glm::length(along) > CoolPositionDistance) hole.SetPosition(hole.Position() + along * std::min(1.f, Time::delta * ApproachSpeed));
    return;
  }
  if (Hole->Level < m_playerLevelRequiredToEatTower) return;
  if (IsAboveHole()) StartFalling();
  if (m_floatingCylinderTransform)
    m_floatingCylinderTransform->SetLocalRotation(m_floatingCylinderTransform->LocalRotation() *
                                                  glm::angleAxis(glm::radians(Time::delta * 60), Vec3(0, 1, 0)));
}

// Nearly in the middle, or with its whole base, however wide the hole is.
bool InfiniteTower::IsAboveHole() const {
  const Vec3 hole = Hole->HoleMovementTransform()->Position();
  if (glm::distance(transform->Position(), hole) < EatDistance) return true;
  const Ref<Collider> body = object->Get<Collider>();
  if (!body) return false;
  const Bounds base = body->WorldBounds();
  // The offset from the hole plus the half extents gives the farthest corner: offsets of 1 and
  // extents of 2 put it at 3 by 3, about 4.24 away, so a Size of 9 holds it and 8 doesn't.
  const Vec3 farthestCorner = glm::abs(base.center - hole) + base.extents;
  return glm::length(VectorExtensions::ToVector2(farthestCorner)) < Hole->Size / 2;
}

void InfiniteTower::StartFalling() {
  // Raised before m_falling is set, so a listener that asks IsFalling() still gets false.
  OnFakeTowerStartsFalling.Raise();
  m_falling = true;
  m_rigidbody->kinematic = false;
  m_rigidbody->useGravity = true;
  if (m_fallingVFX) {  // it stays above, around the hole, which may still slide below the middle
    m_fallingVFX->transform->SetParent(Hole->HoleMovementTransform(), false);
    m_fallingVFX->transform->SetLocalScale(Vec3(Hole->Size));
    m_fallingVFX->SetActive(true);
  }
  if (m_floatingCylinderTransform) m_floatingCylinderTransform->object->SetActive(false);
}

void InfiniteTower::OnPhysicsStep() {
  if (!m_falling || m_towerFloorHeight <= 0) return;
  // Comes before the check for the end, so the body is also halted once the match is over.
  if (transform->Position().y <= DisableRigidbodyBelowY) m_rigidbody->kinematic = true;
  const bool isMatchOver = m_isFinished || (m_gameSessionService && m_gameSessionService->HasGameEnded);
  if (isMatchOver) return;
  if (m_floorsGone == m_fakeTowers.size()) {  // the top, no higher than a floor, stands on the last one
    const float depthInSight = Hole->Size;
    if (m_fakeTowers.back()->Position().y >= -2 * m_towerFloorHeight - depthInSight) return;
    m_isFinished = true;
    return OnTopEaten.Raise();
  }
  // With floors of 5, the lowest one at -5.1 lifts the whole tower, so it is back at -0.1 and
  // sinks again. When ending, the count moves on to the next floor instead.
  if (m_fakeTowers[m_floorsGone]->Position().y >= -m_towerFloorHeight) return;
  OnFakeEat.Raise();
  if (m_isEnding)
    ++m_floorsGone;
  else
    transform->SetPosition(transform->Position() + Vec3(0, m_towerFloorHeight, 0));
}

// Whatever it falls on doesn't hold it up twice.
void InfiniteTower::OnContact(const Contact& contact) {
  if (contact.object.tag == EditorConstants::Tags::INFINITE_TOWER_GROUND) return;
  // From now on the two pass through each other. The speed and spin left by the blow are cleared,
  // and gravity pulls the tower down afresh.
  if (const Ref<Collider> own = object->Get<Collider>()) Physics::Ignore(contact.collider, *own);
  m_rigidbody->SetVelocity(Vec3(0));
  m_rigidbody->SetAngularVelocity(Vec3(0));
}

void InfiniteTower::DEBUG_ForceFinishInfiniteTower() {
  if (!std::exchange(m_isFinished, true)) OnForceFinishInfiniteTower.Raise();
}

void InfiniteTower::Describe(Fields& fields) {
  fields(NAMED(m_playerLevelRequiredToEatTower))(NAMED(m_fakeTowers))(NAMED(m_fallingVFX))(NAMED(Picture));
  fields(NAMED(m_floatingCylinderTransform)).Operation<&InfiniteTower::DEBUG_ForceFinishInfiniteTower>("DEBUG_ForceFinishInfiniteTower");
}

}  // namespace game

/*
 * Follows an object from the moment it falls into a hole until it is taken away.
 * RaiseFallingStateChanged records the swallowing hole, Collect or ForceHole the owner, and both
 * disabling methods lead to Count, which passes the owner's id to the Referee and lets an object
 * through once. HandleOnDisableCompleted then does the removal, which the subclasses extend. The
 * owner has to be set before the count, since m_holeId is passed as it stands. BeginAnew resets
 * all this, so that a reused or returned object can be captured again.
 */
#include "game/hole/FallingObjectBehaviour.h"

#include "engine/render/Camera.h"
#include "engine/render/View.h"
#include "engine/scene/PerRun.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/Referee.h"

namespace game {

void FallingObjectBehaviour::OnCreated() {
  if (!m_fallingObject) m_fallingObject = Get<game::FallingObject>();
}

bool FallingObjectBehaviour::RaiseFallingStateChanged(bool falling, Hole& triggerHole) {
  const bool changed = falling != m_fallingObject->IsFalling();
  auto warn = [&](const std::string& text) { LogChannels::Default.LogWarning("[FallingObject] " + object->name + text); };
  if (!changed) {
    if (falling && SwallowingHole && SwallowingHole != &triggerHole)
      warn(" is already falling in Hole [" + SwallowingHole->object->name + "] but received a trigger to fall in Hole [" +
           triggerHole.object->name + "]");
    return false;
  }
  if (!falling) {
    BeginAnew();
  } else if (SwallowingHole != &triggerHole) {
    ReplaceSwallowingHole(triggerHole);
  } else {
    warn(" received a trigger to fall in Hole [" + triggerHole.object->name + "] but it's already falling in the same hole");
  }
  m_fallingObject->SetFallingState(falling, triggerHole);
  return true;
}

void FallingObjectBehaviour::Collect(Hole& hole) {
  if (m_collectorHole) return;
  ForceHole(hole);
  Eaten.Raise(hole);
}

void FallingObjectBehaviour::ForceHole(Hole& hole) {
  m_collectorHole = &hole;
  m_holeId = hole.PlayerId;
}

void FallingObjectBehaviour::ReplaceSwallowingHole(Hole& hole) {
  IgnoreHolePhysicsCollisions(hole, false);
  SwallowingHole = &hole;
}

void FallingObjectBehaviour::IgnoreHolePhysicsCollisions(Hole& hole, bool ignore) {
  // Being in the list means being ignored, so a call that asks for the present state returns
  // early. That keeps a hole from being entered twice, and erase below from getting the end
  // iterator.
  const auto place = std::find(m_ignoredHolesForPhysics.begin(), m_ignoredHolesForPhysics.end(), Ref<Hole>(&hole));
  if (!m_fallingObject || ignore == (place != m_ignoredHolesForPhysics.end())) return;
  for (const Ref<Collider>& own : m_fallingObject->Colliders)
    for (const Ref<Collider>& other : hole.GetHoleColliders())
      if (own && other) Physics::Ignore(*own, *other, ignore);
  if (ignore)
    m_ignoredHolesForPhysics.push_back(&hole);
  else
    m_ignoredHolesForPhysics.erase(place);
}

void FallingObjectBehaviour::ClearIgnoreHolePhysicsCollisions() {
  // Walks over a copy, because each call erases from the real list. Empty references are skipped
  // and go with the clear below.
  for (const Ref<Hole>& hole : std::vector(m_ignoredHolesForPhysics))
    if (hole) IgnoreHolePhysicsCollisions(*hole, false);
  m_ignoredHolesForPhysics.clear();
}

void FallingObjectBehaviour::ClearHoleReferences() {
  SwallowingHole = {};
  m_collectorHole = {};
  m_holeId = -1;
}

void FallingObjectBehaviour::DisableObjectIfNeeded(Ref<Collider> zone) {
  if (zone && zone->object->tag == EditorConstants::Tags::PIPE_DESTROY) DisableObject(DEFAULT_DISABLE_OBJECT_DELAY);
}

void FallingObjectBehaviour::SetCollidersActive(bool active) {
  for (const Ref<Collider>& collider : m_fallingObject->Colliders)
    if (collider) collider->SetEnabled(active);
}

// Small objects standing high are out of reach: size 3 at height 3 is refused for every level,
// while size 6 at that height may suit a rival of level 6.
bool FallingObjectBehaviour::IsValidTarget(int holeLevel) const {
  const float height = transform->Position().y;
  const int size = m_fallingObject->BotSizeRequired;
  if (m_isDestroyed || m_fallingObject->OnlyForPlayer || (size <= 4 && height > 2.5f) || height < -5) return false;
  return holeLevel >= size;
}

// The player hasn't begun yet, or opens the gift for his wins.
static bool IsBeforeMatch() {
  const Ref<Referee> match = Referee::Instance();
  return match && match->Session().GameIsPaused() && match->Session().TimeSinceStartOfTheGameInSeconds == 0;
}

// What stood where a hole opened counts once the match runs: who looks at his goals first doesn't pay for it.
static Task<> CountLater(Ref<FallingObjectBehaviour> thing, float delay) {
  const Token life = thing->Lifetime();
  const Ref<RigidBody> body = thing->FallingObject()->RB;
  // Checks and acts: from one second on, each test also freezes the body.
  const auto isBegun = [body, outOfSight = Time::now + 1] {
    if (Time::now >= outOfSight) body->kinematic = true;  // or it would fall for ever
    return !IsBeforeMatch();
  };
  co_await Until(isBegun, life);
  // The body falls again for the remaining delay. IsBeforeMatch is false by now, so the call
  // reaches Count instead of starting another wait. If several waits ran for one object, Count
  // turns away all but the first.
  body->kinematic = false;
  thing->ForceDisableObject(delay);
}

bool FallingObjectBehaviour::Count() {
  // Marks first and reports afterwards, so a call that comes back here from ProcessCapture gets
  // false.
  if (std::exchange(m_isDestroyed, true)) return false;
  if (IsBeforeMatch()) return true;  // who walks or drives into a hole meanwhile counts for nobody
  if (!m_gameManager) m_gameManager = Referee::Instance();
  if (m_gameManager)
    m_gameManager->ProcessCapture(*this, m_holeId);
  else
    LogChannels::Debug.LogError("[FallingObjectBehaviour] _gameManager is null during DisableObject method!");
  return true;
}

void FallingObjectBehaviour::DisableObject(float delay) {
  if (Count()) Start(RemoveLater(delay, RemovalToken()));
}

void FallingObjectBehaviour::ForceDisableObject(float delay) {
  // Pooled objects don't wait for the match: they go on to Count, which then returns true without
  // telling the Referee, and are removed uncounted.
  if (!m_isDestroyed && !m_fallingObject->PooledObject && IsBeforeMatch()) return Start(CountLater(this, delay));
  if (!Count()) return;
  if (delay > 0)
    Start(RemoveLater(delay, RemovalToken()));
  else
    HandleOnDisableCompleted();
}

Task<> FallingObjectBehaviour::RemoveLater(float delay, Token token) {
  if (!co_await Quietly(Delay(delay, Clock::Scaled, token))) HandleOnDisableCompleted();
}

void FallingObjectBehaviour::HandleOnDisableCompleted() {
  // Raised before the references are cleared, so listeners can still ask who got the object.
  OnDisableCompleted.Raise(*this);
  ClearHoleReferences();
}

void FallingObjectBehaviour::BeginAnew() {
  ClearIgnoreHolePhysicsCollisions();
  ClearHoleReferences();
  m_isDestroyed = false;
}

void FallingObjectBehaviour::StandStill() {
  const Ref<RigidBody> body = object->GetBelow<RigidBody>(true);
  if (!body || body->kinematic) return;
  body->SetVelocity(Vec3(0));
  body->SetAngularVelocity(Vec3(0));
}

void DestroyableFallingObject::HandleOnDisableCompleted() {
  Destroy(object);
  FallingObjectBehaviour::HandleOnDisableCompleted();
}

void BreakableFallingObjectBehaviour::OnEnabled() {
  BeginAnew();
  StandStill();
}

Token BreakableFallingObjectBehaviour::RemovalToken() {
  // Tied to the object's lifetime and cancelled in OnDisabled. Otherwise a removal still waiting
  // from the last use would strike the object after it is switched on again.
  m_disableCts.Renew({Lifetime()});
  return m_disableCts;
}

void BreakableFallingObjectBehaviour::HandleOnDisableCompleted() {
  object->SetActive(false);
  FallingObjectBehaviour::HandleOnDisableCompleted();
}

Event<DeactivableFallingObject&, int>& DeactivableFallingObject::onDisabled() {
  static PerRun<Event<DeactivableFallingObject&, int>> s_event;
  return *s_event;
}

void DeactivableFallingObject::DisableObject(float delay) {
  // The base class would only skip the second count; without this check onDisabled would be raised
  // again.
  if (IsDestroyed()) return;
  // Id -2 overrides the caller's delay: with 3 passed in it waits 1 second, while other ids wait
  // 3.
  FallingObjectBehaviour::DisableObject(m_holeId == -2 ? 1 : delay);
  onDisabled().Raise(*this, m_holeId);
}

void RespawnableFallingObject::OnStarted() {  // in its map, which may still turn
  m_savedPosition = transform->LocalPosition();
  m_savedRotation = transform->LocalRotation();
}

// The object stays marked as counted until Respawn calls BeginAnew, so it can't be captured or
// targeted meanwhile.
void RespawnableFallingObject::HandleOnDisableCompleted() {
  const Ref<Referee> match = Referee::Instance();
  if (match && !match->DoesTownReturn)
    Destroy(object);
  else
    Start(Respawn());
  FallingObjectBehaviour::HandleOnDisableCompleted();
}

// Whether the player would see it appear.
static bool IsInView(Vec3 place, float radius) {
  const Ref<Camera> camera = Camera::Main();
  return camera && View(*camera).Shows(place, radius);
}

Task<> RespawnableFallingObject::Respawn() {
  const Token life = Lifetime();
  const Ref<RigidBody> body = FallingObject()->RB;
  // Half the diagonal of the box: extents of 1, 2 and 2 give 3, and the view test below uses 6.
  const float radius = glm::length(FallingObject()->JoinedBounds().extents);
  body->kinematic = true;  // far below it waits, rather than fall for ever
  SetCollidersActive(false);
  transform->SetLocalPosition(m_savedPosition);
  transform->SetLocalRotation(m_savedRotation);
  const Vec3 place = transform->Position();
  transform->SetPosition(place - Vec3(0, 1000, 0));
  co_await Delay(DELAY_TO_RESPAWN, Clock::World, life);
  while (IsInView(place, 2 * radius)) co_await Delay(0.5, Clock::World, life);
  // Order matters from here: the mark is cleared and the object put in place before its colliders
  // work, and StandStill follows once the body is dynamic, because it skips kinematic ones.
  BeginAnew();
  FallingObject()->StandAgain();
  transform->SetPosition(place);
  SetCollidersActive(true);
  body->kinematic = false;
  StandStill();
  if (const Ref<Referee> match = Referee::Instance()) match->ReturnFallingObject(*FallingObject());
}

}  // namespace game

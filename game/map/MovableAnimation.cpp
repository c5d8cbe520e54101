/*
 * Leads people, animals and vehicles through three states: following a spline, tumbling under
 * physics at a hole, and being back on their way. On the path the body is kinematic;
 * OnFallingStateChanged hands it to physics at the rim and may later take it back, except for
 * vehicles. OnInit starts two tasks for a placed vehicle, one that hides it if its place is bad
 * and one that halts it behind obstacles, and OnDisabled cancels both. The idle and walk
 * components choose an animation and pass it to SetAnimation, which remembers it for the time
 * after a stumble.
 */
#include "game/map/MovableAnimation.h"

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/core/EditorConstants.h"
#include "game/core/ServiceLocator.h"
#include "game/core/VectorExtensions.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/Hole.h"
#include "game/hole/PickablePowerup.h"
#include "game/map/FleeingService.h"
#include "game/map/MovableSplineAdapter.h"

namespace game {

constexpr float Patience = 3;  // seconds: then a driver pushes aside whoever fell off his way; what was parked stays
// Leaving out triggers lets vehicles look past people on their path, whose colliders SetKinematic
// turns into triggers.
constexpr QueryFilter Standing{.layers = 1u << EditorConstants::Layers::ON_GROUND, .triggers = false};

// The end of the integer range is exclusive, so the list must not be empty; callers check that
// first.
template <class T> static const T& AnyOf(const std::vector<T>& all) { return all[Random::Range(0, int(all.size()))]; }

void MovablePhysicsSettings::Describe(Fields& f) {
  f(NAMED(m_vehicleOverlapSize))(NAMED(m_forwardForceMultiplier))(NAMED(m_holeDirectionForceMultiplier))(NAMED(m_upwardsForceMultiplier));
  f(NAMED(m_speedForceMultiplierV2Physics))(NAMED(m_minTorqueAmountV2Physics))(NAMED(m_maxTorqueAmountV2Physics));
  f(NAMED(m_alignmentBackward))(NAMED(m_alignmentForward))(NAMED(m_raycastDistance))(NAMED(m_checkBlockedDelay));
}

void MovableAnimation::Describe(Fields& f) { f(NAMED(fallingAnimations)); }

void MovableAnimation::OnCreated() {
  Ptr<GameConfigsService> configs;
  Ref<PhysicsMaterial> material;
  if (ServiceLocator::TryGetSceneService(configs)) {
    m_physicsSettings = configs->MovablePhysicsSettings;
    m_isLevelKinematic = configs->FallingObjectKinematicActiveInCurrentLevel;
    if (configs->HolePhysicsRevampConfig) material = configs->HolePhysicsRevampConfig->MovablesPhysicMaterial;
  }
  // Also reached when the service exists but holds no settings, since the tasks and ApplyForce
  // read them unchecked.
  if (!m_physicsSettings) m_physicsSettings = Assets::Load<MovablePhysicsSettings>("physics/Movables");
  m_fallingObject = Get<FallingObject>();
  m_splineAdapter = object->GetAbove<MovableSplineAdapter>(true);
  m_rigidbody = Get<RigidBody>();
  m_colliders = object->GetAllBelow<Collider>(true);
  m_body = object->GetBelow<MeshRenderer>(true);
  if (material)
    for (const Ref<Collider>& collider : m_colliders) collider->material = material;
  // Has to come after the falling object and the colliders are fetched, because SetKinematic reads
  // both.
  if (m_isLevelKinematic || m_splineAdapter) SetKinematic(true);
  if (!fallingAnimations.empty()) m_fallingAnimation = AnyOf(fallingAnimations);
  m_fallingObject->RegisterFallingStateListener(this);
}

void MovableAnimation::OnEnabled() {
  m_cancellationTokenSource = CancelSource({Lifetime()});
  // Only pooled things live more than once, so only they are set back to the state of a fresh one.
  if (!m_fallingObject->PooledObject) return;
  m_isFalling = false;
  m_waitsFor = {};
  SetKinematic(m_isLevelKinematic || m_splineAdapter);
}

void MovableAnimation::OnDisabled() {
  m_cancellationTokenSource.Cancel();
  // A pooled body must not carry its last fall into its next use; a kinematic one has no velocity
  // to clear.
  if (m_fallingObject->PooledObject && !m_rigidbody->kinematic) m_rigidbody->SetVelocity(Vec3(0));
}

void MovableAnimation::OnInit() {
  m_cancellationTokenSource.Renew({Lifetime()});
  Start(CheckValidPosition(m_cancellationTokenSource));
  Start(CheckIsBlocked(m_cancellationTokenSource));
}

// ---- What it shows

void MovableAnimation::Play(const MoveAnimation& animation, float speed) {
  if (!m_body || !m_body->mesh || animation.move.empty()) return;
  // Steps are matched to the ground: at speed 3, a move that covers 1.5 per cycle plays at rate 2.
  // A move that leads nowhere, or speed 0, falls back to its own rate.
  const float way = m_body->mesh->MoveWay(animation.move);
  m_body->move = animation.move;
  m_body->block.Set("_BoneSpeed", way > 0 && speed > 0 ? speed / way : animation.rate);
  // A random phase keeps neighbours with the same move out of step.
  m_body->block.Set("_BonePhase", Random::Range(0.f, 30.f));
}

// Only what is set here is remembered; the falling animation goes straight to Play, so the earlier
// one can be resumed afterwards.
void MovableAnimation::SetAnimation(const MoveAnimation& animation, float speed) {
  m_currentAnimation = animation;
  m_currentSpeed = speed;
  Play(animation, speed);
}

void MovableAnimation::StartFleeing(const FleeingReaction& reaction) {
  // Marks it as fleeing, which OnHoleExit later asks about to choose between running on and
  // returning to the path.
  m_fallingObject->FleeFromHole();
  RemoveSpline();
  SetAnimation(reaction.m_animation, reaction.m_runSpeed);
}

// ---- On its path, and off it

bool MovableAnimation::IsOnSpline() const { return m_splineAdapter && m_splineAdapter->SplineController(); }

void MovableAnimation::RemoveSpline() {
  SetKinematic(false);
  if (m_splineAdapter) m_splineAdapter->RemoveSpline();
}

// People on their way are no obstacles; vehicles always are.
void MovableAnimation::SetKinematic(bool kinematic) {
  m_rigidbody->kinematic = kinematic;
  // Vehicles keep solid colliders on their path too, so that others can hit them and the look
  // ahead can find them.
  if (IsVehicle()) return;
  for (const Ref<Collider>& collider : m_colliders)
    if (collider) collider->trigger = kinematic;
}

void MovableAnimation::OnFallingStateChanged(bool isFalling, Hole& hole) {
  // Whoever touches the rim again within the frame that EnableAnimationDelayed waits must not be
  // put back on the path while falling.
  m_comingBack.Stop();
  isFalling ? OnHoleEnter(hole) : OnHoleExit();
}

void MovableAnimation::OnHoleEnter(Hole& hole) {
  if (m_splineAdapter) {
    RemoveSpline();
    // One push for each fall: for a vehicle m_isFalling stays true after the rim is left, until a
    // pooled one is enabled again. The body has to be dynamic by now, which RemoveSpline has seen
    // to.
    if (!m_isFalling) ApplyForce(hole);
  } else {  // who stood, or got away from a rim before
    SetKinematic(false);
  }
  Play(m_fallingAnimation, 0);
  m_isFalling = true;
}

void MovableAnimation::OnHoleExit() {
  // A vehicle that has tipped once stays with physics and never returns to its path.
  if (IsVehicle()) return;
  if (!m_fallingObject->IsFleeing()) {
    m_comingBack = Start(*this, EnableAnimationDelayed());
    return;
  }
  // One that flees goes on at once with its running animation, without waiting a frame or going
  // back to the spline.
  m_isFalling = false;
  SetKinematic(true);
  Play(m_currentAnimation, m_currentSpeed);
}

Routine MovableAnimation::EnableAnimationDelayed() {
  co_await NextFrame();
  // By now it is too deep to climb out: at height -0.4 it still gets up, at -1 it is left to fall.
  if (transform->Position().y <= -1) co_return;
  // Cleared while the body is still dynamic, before SetKinematic below, so that no rest of the
  // tumble is left.
  if (!m_rigidbody->kinematic) {
    m_rigidbody->SetVelocity(Vec3(0));
    m_rigidbody->SetAngularVelocity(Vec3(0));
  }
  if (m_splineAdapter) {
    SetKinematic(true);
    m_splineAdapter->ResetMovablePosition();
    m_splineAdapter->RestoreSpline();
  } else {  // gets up where it fell
    // Keeps only the turn about the vertical axis, so that it stands upright and faces as it lay:
    // forward (1, 0, 0) gives atan2(1, 0), a quarter turn.
    const Vec3 forward = transform->Rotation() * Vec3(0, 0, 1);
    transform->SetRotation(glm::angleAxis(std::atan2(forward.x, forward.z), Vec3(0, 1, 0)));
  }
  Play(m_currentAnimation, m_currentSpeed);
}

// A vehicle goes on as it drove, and spins unless the hole lies straight ahead.
void MovableAnimation::ApplyForce(Hole& hole) {
  const Ref<SplineFollower> controller = m_splineAdapter->SplineController();
  if (!IsVehicle() || !controller || !controller->playing) return;
  const MovablePhysicsSettings& settings = *m_physicsSettings;
  const Vec3 way = hole.HoleMovementTransform()->Position() - transform->Position();
  // Normalizing a zero vector would give NaN, so a hole exactly at the vehicle counts as no
  // direction.
  const Vec3 toHole = glm::length(way) > 0.00001f ? glm::normalize(way) : Vec3(0);
  const Vec3 forward = transform->Rotation() * Vec3(0, 0, 1), up = transform->Rotation() * Vec3(0, 1, 0);
  float alignment = glm::dot(toHole, forward);
  // The alignment is a cosine. With the default 0.25, a hole behind at -0.8 becomes 0.8, one at
  // 0.1 becomes -0.1, and 0.5 stays as it is.
  if (alignment <= settings.m_alignmentBackward) alignment = -alignment;
  const float speed = settings.m_speedForceMultiplierV2Physics * controller->speed;
  Vec3 velocity = alignment * (toHole * settings.m_holeDirectionForceMultiplier + up * settings.m_upwardsForceMultiplier +
                               forward * (settings.m_forwardForceMultiplier + speed));
  // Caps the push at the scaled driving speed: at speed 5 and factor 1.4 the limit is 7, so a
  // velocity of length 10 is multiplied by 0.7.
  if (glm::length(velocity) > speed) velocity *= speed / glm::length(velocity);
  m_rigidbody->SetVelocity(velocity);
  // Tested after the flip above, so a hole straight behind, at -0.95, prevents the spin just as
  // one straight ahead does.
  if (alignment > settings.m_alignmentForward) return;
  const float sign = Random::Range(0.f, 1.f) < 0.5f ? -1.f : 1.f;
  // The two bounds may be given in either order; the defaults 4 and 1.5 yield a range from 1.5 to
  // 4.
  const float amount = Random::Range(std::min(settings.m_minTorqueAmountV2Physics, settings.m_maxTorqueAmountV2Physics),
                                     std::max(settings.m_minTorqueAmountV2Physics, settings.m_maxTorqueAmountV2Physics));
  // Bigger things spin less: an amount of 3 at size 6 adds 0.5. The lower limit of 1 avoids
  // dividing by zero.
  m_rigidbody->SetAngularVelocity(m_rigidbody->AngularVelocity() + up * sign * amount / float(std::max(1, m_fallingObject->SizeRequired)));
}

// ---- The road

void MovableAnimation::OnContact(const Contact& contact) {
  if (!IsVehicle() || !IsOnSpline()) return;
  const Ref<FallingObject> other = contact.object.Get<FallingObject>();
  if (!other) return;
  // A halt for the moment only: CheckIsBlocked decides anew at its next look whether the vehicle
  // may drive.
  if (other->SizeRequired > 1 || other->ObjectType == FallingObjectType::Vehicle) m_splineAdapter->SplineController()->playing = false;
  // Coins and powerups must not hold up traffic, so each own collider ignores them from now on.
  if (other->IsCoin() || other->object->GetAbove<PickablePowerup>())
    for (const Ref<Collider>& own : m_colliders) Physics::Ignore(*own, contact.collider);
}

Task<> MovableAnimation::CheckValidPosition(Token token) {
  // Waits a frame, then judges the place, also that of a vehicle whose spawn was forced past the
  // camera test. Cancelling the token ends the task here.
  if (co_await Quietly(NextFrame(token)) || !transform->Parent() || !IsVehicle()) co_return;
  const Vec3 place = transform->Position();
  if (VectorExtensions::IsInCameraView(place, Camera::Main()) || HasOverlappingVehicle(place)) object->SetActive(false);
}

Task<> MovableAnimation::CheckIsBlocked(Token token) {
  while (!co_await Quietly(Delay(m_physicsSettings->m_checkBlockedDelay, Clock::World, token))) {
    // Fallen vehicles and those off their path are skipped, so that nothing restarts a follower
    // that has been given up.
    if (!m_isFalling && IsOnSpline()) m_splineAdapter->SplineController()->playing = !IsBlocked();
  }
}

bool MovableAnimation::IsBlocked() {
  // Cleared before each look, or a vehicle that drives again would still count as a link in
  // somebody's chain of waiting.
  m_waitsFor = {};
  const SplineFollower& own = *m_splineAdapter->SplineController();
  if (!own.Path()) return false;
  // Who stands needs more room to start than who drives to go on: a queue moves off without stuttering.
  const float room = m_physicsSettings->m_raycastDistance * (own.playing ? 0.6f : 1.f);
  float reach = room;  // a long one looks as far ahead as a short one
  // Measured from the pivot to the front: with center 0.2, length 4 and room 5 the reach is 0.2 +
  // 2 + 5 = 7.2.
  for (const Ref<Collider>& part : m_colliders) reach = std::max(reach, part->center.z + part->size.z / 2 + room);
  // Along the path: in a bend, what lies straight ahead is the other lane or a house.
  const float way = (own.backward ? -reach : reach) / own.Path()->Length();
  const Vec3 ahead = own.Path()->Position(own.Place() + way) - own.Path()->Position(own.Place());
  if (glm::length(ahead) < 0.01f) return false;
  // Taking the time out resets it, and only a parked vehicle found below puts it back with one
  // delay more. Patience therefore counts looks in a row: at a delay of 0.1 it runs out after
  // roughly three seconds.
  const float waited = std::exchange(m_waited, 0.f);
  for (const Hit& hit : Physics::Cast({transform->Position() + Vec3(0, 1, 0), glm::normalize(ahead)}, reach, 0, Standing)) {
    const Ref<FallingObject> other = hit.collider->Get<FallingObject>();
    if (!other || other == m_fallingObject) continue;
    if (other->ObjectType != FallingObjectType::Vehicle && other->ObjectType != FallingObjectType::Building) continue;
    const Ref<MovableAnimation> vehicle = other->Get<MovableAnimation>();
    if (vehicle && vehicle->IsAwaitedBy(*this)) continue;
    const Ref<SplineFollower> driver = other->Get<SplineFollower>();
    // A building, or a vehicle without this component, never gets here and blocks for as long as
    // it stands.
    if (vehicle && !(driver && driver->Path())) {
      m_waited = waited + m_physicsSettings->m_checkBlockedDelay;
      if (waited > Patience) continue;
    }
    m_waitsFor = vehicle;
    return true;
  }
  return false;
}

// Where ways cross, vehicles could wait for each other in a circle for ever: one of them then drives on.
bool MovableAnimation::IsAwaitedBy(const MovableAnimation& other) const {
  const Ref<SplineFollower> own = Get<SplineFollower>();
  // On the same path the one behind has to wait, so the exception holds only between different
  // paths.
  if (!own || own->Path() == other.Get<SplineFollower>()->Path()) return false;
  Ref<MovableAnimation> next = m_waitsFor;
  // Follows the chain: if A waits for B and B for C, then A is awaited by C, and C may pass. The
  // limit ends the walk when the chain runs in a circle that does not contain the other.
  for (int i = 0; next && i < 100; ++i, next = next->m_waitsFor)
    if (next.Get() == &other) return true;
  return false;
}

// Tests any place, not just its own, so that MovableSet can ask before it moves the vehicle there.
// It does not count itself.
bool MovableAnimation::HasOverlappingVehicle(Vec3 position) const {
  for (const Ref<Collider>& near : Physics::Overlap(position, m_physicsSettings->m_vehicleOverlapSize, Standing)) {
    const Ref<FallingObject> other = near->Get<FallingObject>();
    if (!other || other == m_fallingObject || other->ObjectType != FallingObjectType::Vehicle) continue;
    if (other->Get<MovableAnimation>()) return true;
  }
  return false;
}

// ---- What it does

void MovableRandomIdle::Describe(Fields& f) { f(NAMED(idleAnimations)); }

// Goes through SetAnimation, so the same idle move returns after a stumble at a rim.
void MovableRandomIdle::OnStarted() {
  const Ref<MovableAnimation> animation = Get<MovableAnimation>();
  if (idleAnimations.empty() || Get<SplineFollower>()) return;  // who has a path walks
  if (animation)
    animation->SetAnimation(AnyOf(idleAnimations));
  else
    Log::Write(LogType::Warning,
               "No Animator or MovableAnimation found on " + object->name + " or its children to set the random idle animation.");
}

void MovableRandomWalk::Describe(Fields& f) { f(NAMED(walkAnimations))(NAMED(minXOffset))(NAMED(maxXOffset)); }

void MovableRandomWalk::WalkAnimation::Describe(Fields& f) {
  f(NAMED(animation))(NAMED(minSpeed))(NAMED(maxSpeed))(NAMED(canBeNegativeSpeed));
}

void MovableRandomWalk::OnStarted() {
  _isInitialized = true;
  _isWalking = false;
  SetRandomWalk();
}

void MovableRandomWalk::OnEnabled() {
  // The first enabling comes before OnStarted and is left to it; later ones, after OnDisabled has
  // cleared _isWalking, draw a new walk.
  if (_isInitialized) SetRandomWalk();
}

void MovableRandomWalk::SetRandomWalk() {
  if (_isWalking || walkAnimations.empty()) return;
  const WalkAnimation& walk = AnyOf(walkAnimations);
  const float speed = Random::Range(walk.minSpeed, walk.maxSpeed);
  const bool isBackward = walk.canBeNegativeSpeed && Random::Range(0.f, 1.f) >= 0.5f;
  const Ref<MovableSplineAdapter> adapter = Get<MovableSplineAdapter>();
  // Only the adapter gets the sign. Backward at 1.5 means -1.5 along the path, while the animation
  // gets 1.5, as Play matches steps to positive speeds only.
  adapter->SetSpeed(isBackward ? -speed : speed);
  adapter->SetXOffset(Random::Range(minXOffset, maxXOffset));
  if (const Ref<MovableAnimation> animation = Get<MovableAnimation>()) animation->SetAnimation(walk.animation, speed);
  _isWalking = true;
}

void MoveAnimation::Describe(Fields& f) { f(NAMED(move))(NAMED(rate)); }

}  // namespace game

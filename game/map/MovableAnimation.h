#pragma once
#include "engine/base/Routine.h"
#include "engine/base/Wait.h"
#include "engine/physics/ContactListener.h"
#include "engine/render/MeshRenderer.h"
#include "game/hole/FallingObject.h"

namespace game {

class MovableSplineAdapter;
struct FleeingReaction;

// How vehicles find their place, mind the road, and tumble into holes.
class MovablePhysicsSettings : public Asset {
public:
  Vec3 m_vehicleOverlapSize{1, 1, 1.5f};  // half of the room that a new one needs
  float m_forwardForceMultiplier = 0, m_holeDirectionForceMultiplier = 0, m_upwardsForceMultiplier = 0;
  float m_speedForceMultiplierV2Physics = 1.4f;
  float m_minTorqueAmountV2Physics = 4, m_maxTorqueAmountV2Physics = 1.5f;
  float m_alignmentBackward = 0.25f, m_alignmentForward = 0.9f;
  float m_raycastDistance = 5, m_checkBlockedDelay = 0.1f;
  void Describe(Fields&) override;
};

// What the limbs of a model do.
struct MoveAnimation {
  std::string move;
  float rate = 1;  // of moves that lead nowhere; steps follow the speed
  void Describe(Fields&);
};

// Ties a person, an animal or a vehicle to its path until a hole takes it, and shows what it does.
class MovableAnimation : public Component, public IFallingStateListener, public ContactListener {
public:
  void OnInit();  // a vehicle has been placed
  bool HasOverlappingVehicle(Vec3 position) const;
  void SetAnimation(const MoveAnimation&, float speed = 0);
  void StartFleeing(const FleeingReaction&);
  void RemoveSpline();
  void SetKinematic(bool kinematic);
  void OnFallingStateChanged(bool isFalling, Hole&) override;
  void OnContact(const Contact&) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  bool IsVehicle() const { return m_fallingObject->ObjectType == FallingObjectType::Vehicle; }
  bool IsOnSpline() const;
  void Play(const MoveAnimation&, float speed);
  void OnHoleEnter(Hole&);
  void OnHoleExit();
  Routine EnableAnimationDelayed();
  void ApplyForce(Hole&);
  Task<> CheckValidPosition(Token);
  Task<> CheckIsBlocked(Token);
  bool IsBlocked();
  bool IsAwaitedBy(const MovableAnimation&) const;
  std::vector<MoveAnimation> fallingAnimations;  // one of them is drawn
  MoveAnimation m_currentAnimation, m_fallingAnimation;
  float m_currentSpeed = 0;
  Ref<MeshRenderer> m_body;
  Ref<MovableSplineAdapter> m_splineAdapter;
  Ref<RigidBody> m_rigidbody;
  std::vector<Ref<Collider>> m_colliders;
  Ref<FallingObject> m_fallingObject;
  Ref<MovableAnimation> m_waitsFor;  // another vehicle on its path
  float m_waited = 0;                // behind a parked one, seconds
  bool m_isFalling = false, m_isLevelKinematic = false;
  Routine m_comingBack;
  CancelSource m_cancellationTokenSource;
  Ref<MovablePhysicsSettings> m_physicsSettings;
};

// Lets who stands about do something.
class MovableRandomIdle : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  std::vector<MoveAnimation> idleAnimations;
};

// Chooses how a movable walks, anew each time it is used.
class MovableRandomWalk : public Component {
public:
  struct WalkAnimation {
    MoveAnimation animation;
    float minSpeed = 1, maxSpeed = 1;
    bool canBeNegativeSpeed = true;
    void Describe(Fields&);
  };
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override { _isWalking = false; }
  void Describe(Fields&) override;

private:
  void SetRandomWalk();
  std::vector<WalkAnimation> walkAnimations;
  float minXOffset = 0, maxXOffset = 0;
  bool _isInitialized = false, _isWalking = false;
};

}  // namespace game

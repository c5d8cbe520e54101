#pragma once
#include <functional>

#include "engine/physics/ContactListener.h"
#include "engine/physics/TriggerListener.h"
#include "game/hole/Hole.h"

namespace game {

class CameraManager;
class GameConfigsService;
class GameSessionService;
class HolePhysicsRevampConfig;

Vec3 Steering();  // where the player wants to go, by the joystick or the arrow keys; at most 1 long

// Whatever drives the hole beside it.
class HoleController : public Component {
public:
  bool CanMove = false;
  void StartMoving() { CanMove = true; }
  void StopMoving() { CanMove = false; }
  void OnCreated() override { m_hole = Get<Hole>(); }
  void Describe(Fields&) override;

protected:
  Ref<Hole> m_hole;
};

// Where holes touch, their bodies pass each other.
class HoleMovementCollisionsWorkaround : public Component, public ContactListener {
public:
  void OnContact(const Contact&) override;
  void Describe(Fields&) override;

private:
  Ref<Collider> m_moveCollider;
};

// A zone that ends what drives a hole by itself.
class AutoRunTrigger : public Component, public TriggerListener {
public:
  std::function<void()> disableAutoRun;
  void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
  void OnTriggerStay(Collider&) override {
    if (disableAutoRun) disableAutoRun();
  }
};

// The player's hand.
class HoleJoystickControllerPhysicsBased : public HoleController {
public:
  Ref<game::HolePhysicsRevampConfig> HolePhysicsRevampConfig() const;
  void OnStarted() override;
  void OnPhysicsStep() override;

private:
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<GameConfigsService> m_gameConfigsService;
  Ref<RigidBody> m_holeRigidbody;
  Ref<CameraManager> m_camera;
  float m_holeInitialY = 0, m_movedFor = 0;  // seconds without a pause
};

}  // namespace game

/*
 * Declares an object that falls, lands and is gradually taken out of the physics simulation, with
 * the settings that tune this. Contacts and physics steps move it between the three statuses, and
 * two events tell others about status changes and the first impact. The timers and the impact flag
 * are private to each object, while the settings are a referenced asset.
 */
#pragma once
#include "engine/physics/ContactListener.h"
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

enum class LootLairFallingObjectCollisionType { Unknown, Pile, OtherObject };
// Static means that the rigid body is gone; the other two mirror its kinematic flag.
enum class LootLairFallingObjectPhysicsStatus { Dynamic, Kinematic, Static };

class LootLairFallingObjectSettings : public Asset {
public:
  float kinematicWhenCollidingWithPile = 0.5f;  // chances, from 0 to 1
  float dynamicAfterBeingKinematic = 0.25f;     // when another one hits it
  // With 3 and 3, an object left undisturbed turns kinematic after just over 3 seconds of rest and
  // loses its body just over 3 seconds later.
  float secondsBeingStableToBecomeKinematic = 3, secondsBeingKinematicToDestroyRigidBody = 3;
  void Describe(Fields&) override;
};

// Falls into the lair, tumbles, comes to rest and at last leaves the simulation.
class LootLairFallingObject : public Component, public ContactListener {
public:
  static constexpr const char* LOOT_LAIR_FALLING_OBJECT_TAG = "LootLairFallingObject";
  static constexpr float VELOCITY_TO_CONSIDER_STABLE = 0.01f, MIN_MAGNITUDE_IMPACT_VELOCITY = 3, MAX_SECONDS_COLLISION_NOT_DETECTED = 20,
                         MIN_HEIGHT_DISTANCE_FROM_CREATION = 15;
  static constexpr const char* LOOT_LAIR_SOUNDS[] = {"Coins_Hit_1", "Swallow_Small_1", "Coins_Hit_2", "Coins_Hit_3", "Coins_Hit_4"};

  Event<LootLairFallingObjectPhysicsStatus, LootLairFallingObjectPhysicsStatus> PhysicsStatusChanged;  // from, to
  // Raised at most once for each object, and not at all when the timeout stands in for the impact.
  Event<LootLairFallingObjectCollisionType, Vec3, Vec3> FirstImpactCollisionDetected;                  // with its point and normal
  // Off by default, so whoever creates the object has to allow its sound and haptics.
  bool FeedbacksAllowed = false;
  LootLairFallingObjectPhysicsStatus PhysicsStatus() const { return m_physicsStatus; }
  void ForcePhysicStatus(LootLairFallingObjectPhysicsStatus);
  static void SetIsKinematic(RigidBody&, bool value);
  bool IsStableObject() const;
  void DestroyRigidBody();
  void OnContact(const Contact&) override;
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnPhysicsStep() override;
  void TestFirstImpact(const Contact&, LootLairFallingObjectCollisionType);
  static void PlayRandomLootLairSound();

  Ref<LootLairFallingObjectSettings> m_lootLairFallingObjectSettings;
  // Null after DestroyRigidBody, which both OnPhysicsStep and OnContact check for.
  Ref<RigidBody> m_rigidBody;
  LootLairFallingObjectPhysicsStatus m_physicsStatus = LootLairFallingObjectPhysicsStatus::Dynamic;
  bool m_impactCollisionDetected = false;
  float m_secondsBeingDynamicButStable = 0, m_secondsBeingKinematic = 0, m_secondsWorkaroundCollisionDetected = 0;
  // The height at which the object started, not a distance; the fall is measured from it.
  float m_heightCreationDistance = 0;
};

}  // namespace game

#pragma once
#include <map>
#include <set>

#include "engine/physics/TriggerListener.h"
#include "engine/scene/SceneObject.h"
#include "game/hole/FallingObjectBehaviour.h"

namespace game {

class GameConfigsService;
class HolePhysicsRevampConfig;

// The mouth of a hole: lets what is small enough fall in.
class HoleTrigger : public Component, public TriggerListener {
public:
  static constexpr float CollectTriggerY = -1.5f;
  Event<FallingObject&> OnTriggerEnterForLocalPlayer, OnTriggerExitForLocalPlayer;

  const std::set<Ref<FallingObject>>& NearbyObjects() const { return m_nearbyObjects; }  // that may not fall yet; some may be inactive
  const std::vector<Ref<FallingObjectBehaviour>>& SwallowingFoBehaviours() const { return m_swallowingFoBehaviours; }
  void ClearSwallowingFoBehaviours() { m_swallowingFoBehaviours.clear(); }
  Ref<game::HolePhysicsRevampConfig> HolePhysicsRevampConfig() const;
  void SetMinimumSize(int size) { m_currentSize = size; }  // takes what requires at most this
  void SetLayerOnEnter(int layer) { m_layerOnEnter = layer; }
  bool IsHoleCorked() const;
  void ClearSwallowingFallingObjectBehaviour(FallingObjectBehaviour&, bool removeFromSwallowingFallingObjects);
  void TakeOver(FallingObjectBehaviour&);          // what falls into a hole that this one has eaten
  void ForceOnTriggerExitForAllNearbyColliders();  // lets go of everything
  void Respawn() { m_swallowingFoBehaviours.clear(); }
  void DebugRefreshCollectTriggerPosition();
  void CheckAgainFallingObjectStacks(float size);

  void OnCreated() override;
  void OnStarted() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void Describe(Fields&) override;

private:
  bool IsFree(Collider& other, FallingObjectBehaviour&);
  bool IsInside(const Collider& other) const;
  float EatHeight() const;
  void CheckFallingObjectStack(FallingObject&);
  void CheckFallingObjectColliderFallingInTheHole(FallingObjectBehaviour&, Collider&);
  void ApplyNewHoleEatPhysicsChanges(FallingObjectBehaviour&);
  void Eat(FallingObjectBehaviour&);
  std::string m_layerNameOnEnter = "InHole1", m_layerNameOnExit = "OnGround";
  int m_layerOnEnter = 11, m_layerOnExit = 8;
  int m_currentSize = 1;
  Ref<Hole> m_parentHole;
  Ref<Collider> m_capsuleCollider;
  Ref<SceneObject> m_collectTrigger;
  std::set<Ref<FallingObject>> m_nearbyObjects;
  std::vector<Ref<FallingObjectBehaviour>> m_swallowingFoBehaviours;
  std::map<Ref<FallingObjectBehaviour>, float> m_onRimFor;     // seconds
  std::map<Ref<FallingObjectBehaviour>, double> m_letGoUntil;  // it isn't taken again before
  std::set<Ref<Collider>> m_collidersThatWeSetOurLayerOnEnter;
  Ptr<GameConfigsService> m_gameConfigsService;
};

// Deep in a hole: what comes here belongs to it.
class HoleTriggerFallingObjectCollector : public Component, public TriggerListener {
public:
  void OnCreated() override;
  void OnTriggerEnter(Collider& other) override;

private:
  Ref<Hole> m_parentHole;
};

// What falls into another hole must not come to lie on this one's floor.
class HoleTriggerOverlappingOtherHoles : public Component, public TriggerListener {
public:
  void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisabled() override { m_registeredColliders.clear(); }
  void OnCreated() override;

private:
  Ref<Hole> m_parentHole;
  std::set<Ref<Collider>> m_registeredColliders;
};

}  // namespace game

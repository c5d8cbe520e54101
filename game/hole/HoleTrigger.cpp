/*
 * Runs the mouth of a hole: what enters the trigger is either taken in or remembered as nearby,
 * what is taken in moves to another layer, and once deep enough it is eaten. SwallowingHole on an
 * object's behaviour says whose it is, and the set of colliders whose layer was changed says which
 * parts are in. OnPhysicsStep helps along what gets stuck, with a clock per object. Two smaller
 * triggers collect falling objects for their hole and keep a hole's body from blocking what falls
 * into another.
 */
#include "game/hole/HoleTrigger.h"

#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/Hole.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/hole/TagUtils.h"

namespace game {

using Layers = EditorConstants::Layers;

// None: that is nothing to eat.
static Ref<FallingObjectBehaviour> BehaviourOf(const Collider& other) {
  if (!TagUtils::HasFallingObjectTag(other)) return {};
  const Ref<FallingObjectBehaviour> behaviour = other.object->GetAbove<FallingObjectBehaviour>();
  return behaviour && behaviour->FallingObject() ? behaviour : Ref<FallingObjectBehaviour>();
}

void HoleTrigger::OnCreated() {
  m_parentHole = object->GetAbove<Hole>();
  ServiceLocator::TryGetSceneService(m_gameConfigsService);
  m_layerOnEnter = Physics::layers.Number(m_layerNameOnEnter);
  m_layerOnExit = Physics::layers.Number(m_layerNameOnExit);
}

void HoleTrigger::OnStarted() {
  // Growing may bring an object's required level within reach without any new contact, so each
  // change of size looks at the nearby ones again.
  m_parentHole->SizeChanged.Add(this, &HoleTrigger::CheckAgainFallingObjectStacks);
  DebugRefreshCollectTriggerPosition();
}

void HoleTrigger::DebugRefreshCollectTriggerPosition() { m_collectTrigger->transform->SetLocalPosition({0, CollectTriggerY, 0}); }

Ref<HolePhysicsRevampConfig> HoleTrigger::HolePhysicsRevampConfig() const {
  return m_gameConfigsService ? m_gameConfigsService->HolePhysicsRevampConfig : Ref<game::HolePhysicsRevampConfig>();
}

float HoleTrigger::EatHeight() const {
  const Ref<game::HolePhysicsRevampConfig> physics = HolePhysicsRevampConfig();
  return physics ? physics->CountFallingObjectAsEatWorldThresholdY : -3;
}

bool HoleTrigger::IsHoleCorked() const { return m_parentHole && m_parentHole->HoleMode == HoleModeEnum::WeakOpponentMode; }

// Only the centre counts: an object wider than the mouth can pass this test while its ends still
// rest on the ground.
bool HoleTrigger::IsInside(const Collider& other) const { return m_capsuleCollider->WorldBounds().Contains(other.WorldBounds().center); }

// What stands still on others, and on whose foot this hole now gnaws, begins to move.
void HoleTrigger::CheckFallingObjectStack(FallingObject& object) {
  if (!object.Colliders.empty() && object.Colliders.front()->trigger) return;  // who walks would sink: he frees himself when he falls
  const bool canBeFrozen = m_gameConfigsService && m_gameConfigsService->FallingObjectKinematicActiveInCurrentLevel;
  if ((canBeFrozen || object.MyFallingObjectsStack) && object.RB->kinematic && m_parentHole->Level >= object.SizeRequired)
    object.SetIsKinematic(false);
}

// Whether nobody swallows it yet. More of what this hole swallows already goes after the rest.
bool HoleTrigger::IsFree(Collider& other, FallingObjectBehaviour& behaviour) {
  // Beyond answering, this marks a further part of an object already going down here; the answer
  // is still no, so the callers don't take the object in twice.
  if (behaviour.SwallowingHole == m_parentHole) {
    other.object->layer = m_layerOnEnter;
    m_collidersThatWeSetOurLayerOnEnter.insert(&other);
  }
  return !behaviour.SwallowingHole;
}

// From any pose the short way to where its longest side stands upright.
static Vec3 TurnUpright(const FallingObject& object) {
  const Collider& body = *object.Colliders.front();
  const Vec3 size = body.size;
  const Vec3 longest = size.y >= std::max(size.x, size.z) ? Vec3(0, 1, 0) : size.x > size.z ? Vec3(1, 0, 0) : Vec3(0, 0, 1);
  const Vec3 now = body.transform->Rotation() * longest;
  // The cross product is the axis to turn about, as long as the sine of the angle, so the turn
  // fades out near upright. Lying along X, (1, 0, 0) crossed with (0, 1, 0) gives (0, 0, 1).
  // Aiming down when the axis already points down keeps the turn within 90 degrees.
  return glm::cross(now, Vec3(0, now.y < 0 ? -1 : 1, 0));
}

// What lies across the rim in balance, leans in the tube, or was taken at a corner of the mouth's bounds: after a moment it is helped in.
// If that doesn't do, what is over the mouth passes its rim, and what lies beside it is let go.
// What then still leans on its neighbours counts as eaten, so it falls past them.
void HoleTrigger::OnPhysicsStep() {
  constexpr float Patience = 0.8f, LastPatience = 1.6f, NoPatience = 2.4f, TurnSpeed = 3, Rest = 1;
  std::erase_if(m_letGoUntil, [](const auto& one) { return one.second < Time::now; });
  std::map<Ref<FallingObjectBehaviour>, float> onRimFor;
  const Bounds mouth = m_capsuleCollider->WorldBounds();
  const float deepEnough = EatHeight();  // what is flat can wedge right below the rim
  // A copy, because Eat and OnTriggerExit remove entries from the list during the walk.
  for (const Ref<FallingObjectBehaviour>& behaviour : std::vector(m_swallowingFoBehaviours)) {
    if (!behaviour || behaviour->IsDestroyed() || behaviour->SwallowingHole != m_parentHole) continue;
    const FallingObject& object = *behaviour->FallingObject();
    const Bounds bounds = object.JoinedBounds();
    const auto known = m_onRimFor.find(behaviour);
    const float waited = (known == m_onRimFor.end() ? 0 : known->second) + Time::delta;
    // What is deep enough counts as on its way and its clock isn't advanced, unless that had
    // already run past LastPatience; then the last help goes on until the object is through.
    if (object.Colliders.empty() || (bounds.Max().y < deepEnough && waited <= LastPatience)) continue;
    const Vec3 way = (m_parentHole->HoleMovementTransform()->Position() - bounds.center) * Vec3(1, 0, 1);
    const bool isBeside = glm::length(way) > m_parentHole->Size / 2 && bounds.Min().y > -0.3f;
    // Out of the mouth by more than 0.5 on some axis, or still beside it at the end of the help:
    // its parts are released as if they had left the trigger.
    if (glm::any(glm::greaterThan(glm::abs(bounds.center - mouth.center), bounds.extents + mouth.extents + 0.5f)) ||
        (isBeside && waited > LastPatience)) {
      if (isBeside) m_letGoUntil[behaviour] = Time::now + Rest;
      for (const Ref<Collider>& left : object.Colliders)  // one that changed its kind on the way may leave unnoticed
        if (left) OnTriggerExit(*left);
      continue;
    }
    if (object.RB->kinematic) continue;
    if (waited > NoPatience) {
      behaviour->Collect(*m_parentHole);
      Eat(*behaviour);
      continue;
    }
    onRimFor[behaviour] = waited;
    if (waited < Patience) continue;
    const Vec3 inwards = glm::length(way) > 0.1f ? glm::normalize(way) : Vec3(0);
    // Only the shortfall is added, so repeated steps reach the pull and don't pile up: for size 20
    // the pull is 3 + 2 = 5, and an object already moving inwards at 2 gets 3 more.
    const float pull = 3 + 0.1f * m_parentHole->Size, missing = pull - glm::dot(object.RB->Velocity(), inwards);
    if (glm::length(way) < m_parentHole->Size / 2) object.RB->SetAngularVelocity(TurnUpright(object) * TurnSpeed);
    if (waited > LastPatience) {  // no wall holds it any more, so it is carried along
      behaviour->IgnoreHolePhysicsCollisions(*m_parentHole, true);
      // The pull weakens near the middle so that the object doesn't shoot past it: with a pull of
      // 5, at 0.4 away only 5 * 0.4 = 2 remains. The vertical speed is kept, so the fall goes on.
      const Vec3 speed = m_parentHole->CachedRigidbody()->Velocity() + inwards * std::min(pull, 5 * glm::length(way));
      object.RB->SetVelocity({speed.x, object.RB->Velocity().y, speed.z});
    } else if (missing > 0) {
      object.RB->SetVelocity(object.RB->Velocity() + inwards * missing);
    }
  }
  // The clock runs back at the rate it ran forward: an object at 1 second that is clear for 0.2
  // seconds resumes at 0.8.
  for (const auto& [behaviour, waited] : m_onRimFor)  // who leaves the mouth for a moment doesn't begin to wait anew
    if (!onRimFor.contains(behaviour) && !m_letGoUntil.contains(behaviour) && waited > Time::delta)
      onRimFor[behaviour] = waited - Time::delta;
  m_onRimFor = std::move(onRimFor);
}

void HoleTrigger::OnTriggerEnter(Collider& other) {
  if (IsHoleCorked() || other.object->layer != m_layerOnExit) return;
  const Ref<FallingObjectBehaviour> behaviour = BehaviourOf(other);
  if (!behaviour || !IsFree(other, *behaviour)) return;
  FallingObject& object = *behaviour->FallingObject();
  CheckFallingObjectStack(object);
  // A hole too small, a centre outside or a recent release only makes the object nearby;
  // OnTriggerStay tries again while the two overlap.
  if (m_currentSize >= object.SizeRequired && IsInside(other) && !m_letGoUntil.contains(behaviour))
    CheckFallingObjectColliderFallingInTheHole(*behaviour, other);
  else
    m_nearbyObjects.insert(&object);
}

void HoleTrigger::OnTriggerStay(Collider& other) {
  if (IsHoleCorked()) return;
  const Ref<FallingObjectBehaviour> behaviour = BehaviourOf(other);
  if (!behaviour) return;
  if (other.object->layer != m_layerOnExit) {
    if (m_parentHole->IsLocalPlayer) ApplyNewHoleEatPhysicsChanges(*behaviour);
    return;
  }
  if (!IsFree(other, *behaviour) || m_currentSize < behaviour->FallingObject()->SizeRequired || !IsInside(other)) return;
  if (m_letGoUntil.contains(behaviour)) return;
  CheckFallingObjectColliderFallingInTheHole(*behaviour, other);
}

void HoleTrigger::CheckFallingObjectColliderFallingInTheHole(FallingObjectBehaviour& behaviour, Collider& other) {
  FallingObject& object = *behaviour.FallingObject();
  if (m_parentHole->HoleMode == HoleModeEnum::ChaseMode && object.CanBeTransparent()) return;
  if (m_parentHole->IsBot && object.OnlyForPlayer) return;
  // Old entries of the object go first, so that of its parts the set then holds just the one that
  // came in; others join through IsFree as they touch the trigger.
  for (const Ref<Collider>& collider : object.Colliders) m_collidersThatWeSetOurLayerOnEnter.erase(collider);
  behaviour.RaiseFallingStateChanged(true, *m_parentHole);
  other.object->layer = object.object->layer = m_layerOnEnter;
  m_collidersThatWeSetOurLayerOnEnter.insert(&other);
  m_swallowingFoBehaviours.push_back(&behaviour);
  if (m_parentHole->IsLocalPlayer) OnTriggerEnterForLocalPlayer.Raise(object);
}

// What has sunk deep enough is eaten; a wide hole shows more of its depth, so there it is seen for longer.
void HoleTrigger::ApplyNewHoleEatPhysicsChanges(FallingObjectBehaviour& behaviour) {
  FallingObject& object = *behaviour.FallingObject();
  if (behaviour.IsDestroyed() || behaviour.SwallowingHole != m_parentHole || object.Colliders.empty()) return;
  // A part still on another layer hasn't been taken in by the mouth, so the object isn't eaten
  // until its last part has followed.
  for (const Ref<Collider>& collider : object.Colliders)
    if (collider && collider->object->layer != m_layerOnEnter) return;
  if (object.JoinedBounds().Max().y < EatHeight()) Eat(behaviour);
}

void HoleTrigger::Eat(FallingObjectBehaviour& behaviour) {
  // The records go first, since clearing them reads the object's colliders and the next call
  // disables it.
  ClearSwallowingFallingObjectBehaviour(behaviour, true);
  const Ref<FallingObject> eaten = behaviour.FallingObject();
  // Level 10 of 20 gives 3 / 20 * 10 = 1.5, and the top level gives 3.
  behaviour.ForceDisableObject(3.f / float(m_parentHole->MaxLevel()) * float(m_parentHole->Level));
  if (eaten) eaten->SetLayer(Layers::WATER);
}

void HoleTrigger::OnTriggerExit(Collider& other) {
  const Ref<FallingObjectBehaviour> behaviour = BehaviourOf(other);
  if (!behaviour) return;
  FallingObject& object = *behaviour->FallingObject();
  m_nearbyObjects.erase(&object);
  // The erase is also the test: a part that isn't in this hole's set keeps its layer.
  if (behaviour->SwallowingHole != m_parentHole || !m_collidersThatWeSetOurLayerOnEnter.erase(&other)) return;
  other.object->layer = m_layerOnExit;
  for (const Ref<Collider>& collider : object.Colliders)
    if (m_collidersThatWeSetOurLayerOnEnter.contains(collider)) return;
  std::erase(m_swallowingFoBehaviours, behaviour);
  if (!behaviour->IsDestroyed() && !m_parentHole->IsDead && object.JoinedBounds().Max().y < 0) {
    behaviour->Collect(*m_parentHole);  // under the ground there is no way back
    Eat(*behaviour);
  } else if (!behaviour->IsDestroyed()) {
    behaviour->RaiseFallingStateChanged(false, *m_parentHole);
    object.object->layer = m_layerOnExit;
  }
  // Raised once per object: its records are already gone when Eat clears them above, so that call
  // raises nothing.
  if (m_parentHole->IsLocalPlayer) OnTriggerExitForLocalPlayer.Raise(object);
}

void HoleTrigger::ClearSwallowingFallingObjectBehaviour(FallingObjectBehaviour& behaviour, bool removeFromSwallowingFallingObjects) {
  FallingObject& object = *behaviour.FallingObject();
  size_t forgotten = 0;
  for (const Ref<Collider>& collider : object.Colliders) forgotten += m_collidersThatWeSetOurLayerOnEnter.erase(collider);
  m_nearbyObjects.erase(&object);
  if (removeFromSwallowingFallingObjects) std::erase(m_swallowingFoBehaviours, Ref<FallingObjectBehaviour>(&behaviour));
  if (forgotten && m_parentHole->IsLocalPlayer) OnTriggerExitForLocalPlayer.Raise(object);
}

void HoleTrigger::TakeOver(FallingObjectBehaviour& behaviour) {
  // Expects an object that is already going down: parts that wear the layer are recorded as this
  // hole's, so that OnTriggerExit will know them. SwallowingHole isn't touched here.
  for (const Ref<Collider>& collider : behaviour.FallingObject()->Colliders)
    if (collider && collider->object->layer == m_layerOnEnter) m_collidersThatWeSetOurLayerOnEnter.insert(collider);
  m_swallowingFoBehaviours.push_back(&behaviour);
}

void HoleTrigger::ForceOnTriggerExitForAllNearbyColliders() {
  LogChannels::Debug.LogDebug("[HoleTrigger:ForceOnTriggerExitForAllNearbyColliders] Force OnTriggerExit for " +
                              std::to_string(m_collidersThatWeSetOurLayerOnEnter.size()) + " colliders");
  // A copy, as OnTriggerExit erases from the set; the clear afterwards drops the null entries that
  // the loop passes over.
  for (const Ref<Collider>& collider : std::set(m_collidersThatWeSetOurLayerOnEnter))
    if (collider) OnTriggerExit(*collider);
  m_collidersThatWeSetOurLayerOnEnter.clear();
}

void HoleTrigger::CheckAgainFallingObjectStacks(float) {
  std::erase_if(m_nearbyObjects, [](const Ref<FallingObject>& object) { return !object; });
  for (const Ref<FallingObject>& object : std::set(m_nearbyObjects)) CheckFallingObjectStack(*object);
  std::erase_if(m_nearbyObjects, [](const Ref<FallingObject>& object) { return !object->RB->kinematic; });
}

void HoleTrigger::Describe(Fields& f) {
  // The keys for the layers differ from the member names, so content says layerOnEnter, not
  // m_layerNameOnEnter.
  f("layerOnEnter", m_layerNameOnEnter)("layerOnExit", m_layerNameOnExit)(NAMED(m_capsuleCollider))(NAMED(m_collectTrigger));
}

void HoleTriggerFallingObjectCollector::OnCreated() { m_parentHole = object->GetAbove<Hole>(); }

void HoleTriggerFallingObjectCollector::OnTriggerEnter(Collider& other) {
  if (other.object->layer != Layers::IN_HOLE) return;
  const Ref<FallingObjectBehaviour> behaviour = BehaviourOf(other);
  if (!behaviour || behaviour->IsDestroyed() || !behaviour->FallingObject()->IsFalling()) return;
  // Only the hole that is swallowing the object collects it, even where two holes overlap.
  // Disabling it is left to Eat.
  if (behaviour->SwallowingHole == m_parentHole) behaviour->Collect(*m_parentHole);
}

void HoleTriggerOverlappingOtherHoles::OnCreated() { m_parentHole = object->GetAbove<Hole>(); }

void HoleTriggerOverlappingOtherHoles::OnTriggerStay(Collider& other) {
  if (other.object->layer != Layers::IN_HOLE || m_registeredColliders.contains(&other)) return;
  const Ref<FallingObjectBehaviour> behaviour = BehaviourOf(other);
  if (!behaviour || !behaviour->SwallowingHole || behaviour->SwallowingHole == m_parentHole) return;
  // Where holes overlap, this one's body could otherwise hold up what drops into the other. The
  // set makes it one call per collider until that collider leaves.
  behaviour->IgnoreHolePhysicsCollisions(*m_parentHole, true);
  m_registeredColliders.insert(&other);
}

void HoleTriggerOverlappingOtherHoles::OnTriggerExit(Collider& other) { m_registeredColliders.erase(&other); }

}  // namespace game

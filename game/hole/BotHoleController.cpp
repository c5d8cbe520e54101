/*
 * Carries what computer-played holes share: finding food, judging other holes, letting go of
 * targets and moving. Each physics step asks GetBotAction, which the ways of play override, turns
 * the answer into a goal and steers the body there by velocity. The food searches run through one
 * filter and compare squared distances. HandleTargetReached keeps the arrival state that movement
 * and the check for stuck targets both read. OnStarted has to come first, since it fetches the
 * session, transform and body that the rest works with.
 */
#include "game/hole/BotHoleController.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/BotConfigs.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ShellConfigs.h"

namespace game {

static constexpr float Tiny = 0.00001f, SecondsToFarTarget = 5, FarShare = 0.3f, LostBelow = -300;

static Vec3 Normalised(Vec3 way) {
  const float length = glm::length(way);
  // A vanishing vector gives zero instead of a division by zero.
  return length > Tiny ? way / length : Vec3(0);
}

static Vec3 Flat(Vec3 way) { return {way.x, 0, way.z}; }

void BotHoleController::OnCreated() {
  HoleController::OnCreated();
  m_unstuckTimeout = ABTestLoader::GetRemoteConfig<BotsConfig>()->BotsUnstuckTimeout;
}

void BotHoleController::OnStarted() {
  m_hole->IsBot = true;
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  ServiceLocator::TryGetSceneService(m_gameConfigsService);
  _cachedTransform = m_hole->HoleMovementTransform();
  m_holeRigidbody = m_hole->CachedRigidbody();
  if (const Ref<game::HolePhysicsRevampConfig> physics = HolePhysicsRevampConfig()) m_holeRigidbody->mass = physics->HoleMass;
  m_holeInitialY = transform->Position().y;
}

Ref<HolePhysicsRevampConfig> BotHoleController::HolePhysicsRevampConfig() const {
  return m_gameConfigsService ? m_gameConfigsService->HolePhysicsRevampConfig : Ref<game::HolePhysicsRevampConfig>();
}

void BotHoleController::OnPhysicsStep() {
  if (!m_gameSessionService) return;
  Ref<Transform> goal;
  switch (GetBotAction()) {
    case BotAction::None:
      break;
    case BotAction::TryTranslate:
      goal = Destination();
      break;
    case BotAction::GoToFurthestTarget:
      // The pick is random, so it is kept until its time is up; a new one each step would make the
      // hole waver. The timer starts only when something was found.
      if (!farTarget && (farTarget = FindFurthestTarget())) changeTargetTimer = Time::worldNow + SecondsToFarTarget;
      goal = farTarget;
      if (IsTimeUp()) farTarget = {};
      break;
    case BotAction::Suicide:
      // Whoever returns Suicide must have set m_executioner; HandleSuicide checks it just before.
      goal = m_executioner->HoleMovementTransform();
  }
  // With no goal the velocity has to be cleared, or the body would coast on from the last step.
  if (goal)
    MoveToTargetWithPhysics(goal->Position());
  else
    m_holeRigidbody->SetVelocity(Vec3(0));
  // Puts the hole back on its starting height after each step, whatever the physics did to it.
  const Vec3 place = _cachedTransform->Position();
  _cachedTransform->SetPosition({place.x, m_holeInitialY, place.z});
}

bool BotHoleController::CanBotAct() const {
  return m_gameSessionService->HasGameStarted && !m_gameSessionService->HasGameEnded && !m_gameSessionService->GameIsPaused();
}

bool BotHoleController::IsTimeUp() const { return Time::worldNow >= changeTargetTimer; }

// ---- Food

void BotHoleController::VisitValidTargets(const Transforms& excluded,
                                          const std::function<void(const Ref<FallingObjectBehaviour>&, float)>& visit) const {
  // After SelectExecutioner has lifted the size limit, the search runs with level 20 instead of
  // the hole's own.
  const int level = m_ignoreFallingObjectSizeRestriction ? MaxHoleLevel : m_hole->Level;
  const Vec3 place = _cachedTransform->Position();
  for (const Ref<FallingObjectBehaviour>& thing : m_gameSessionService->CurrentFallingObjects) {
    if (!thing || !thing->IsValidTarget(level)) continue;
    if (std::find(excluded.begin(), excluded.end(), thing->transform) != excluded.end()) continue;
    const Vec3 way = thing->transform->Position() - place;
    visit(thing, glm::dot(way, way));
  }
}

// Both limits are squared and exclusive, so a least of -1 lets in a thing at distance 0.
Ref<Transform> BotHoleController::AnyWithin(const Transforms& excluded, float least, float most) const {
  Transforms found;
  VisitValidTargets(excluded, [&](const Ref<FallingObjectBehaviour>& thing, float distance) {
    if (distance > least && distance < most) found.push_back(thing->transform);
  });
  return found.empty() ? Ref<Transform>() : found[size_t(Random::Range(0, int(found.size())))];
}

Ref<Transform> BotHoleController::FindClosestTarget(const Transforms& excluded, bool realClosest) const {
  Ref<Transform> closest;
  float best = std::numeric_limits<float>::max();
  VisitValidTargets(excluded, [&](const Ref<FallingObjectBehaviour>& thing, float distance) {
    if (distance >= best) return;
    best = distance;
    closest = thing->transform;
  });
  // A random one of the near things, so that rivals don't all take the same. With the closest 10
  // away, the squared limit is 100 plus 200 to 500, which reaches about 17 to 24 units. The
  // closest itself is within it, so the result isn't empty.
  return !closest || realClosest ? closest : AnyWithin(excluded, -1, best + float(Random::Range(200, 500)));
}

Ref<Transform> BotHoleController::FindFurthestTarget() const {
  float best = -1;
  VisitValidTargets({}, [&](const Ref<FallingObjectBehaviour>&, float distance) { best = std::max(best, distance); });
  // Wherever it stands, the very furthest lies across the middle of the map: all rivals would meet there.
  return best < 0 ? Ref<Transform>() : AnyWithin({}, FarShare * FarShare * best, std::numeric_limits<float>::max());
}

Ref<Transform> BotHoleController::FindClosestTargetEfficient(const Transforms& excluded, Ref<Hole> spared) const {
  std::vector<Vec3> dangers;
  for (const Ref<Hole>& hole : GetDangerousHoles()) dangers.push_back(hole->HoleMovementTransform()->Position());
  const Vec3 place = _cachedTransform->Position();
  Ref<Transform> chosen;
  float best = 0;
  VisitValidTargets(excluded, [&](const Ref<FallingObjectBehaviour>& thing, float distance) {
    // Lower is better: 10 away with 4 points scores 25 and beats 6 away with 1 point, which scores
    // 36. The floor of 1 keeps things without points from dividing by zero.
    const float score = distance / float(std::max(1, thing->FallingObject()->Points));
    // A later thing must be more than a tenth better, so the result depends on the list's order.
    // This cheap test also spares the ones below it.
    if (chosen && score >= 0.9f * best) return;
    if (spared && LeadsAt(*spared, thing->transform->Position())) return;
    // Tries one unit of the way: if that brings the hole nearer to even one dangerous hole, the
    // thing is passed over.
    const Vec3 next = place + Normalised(thing->transform->Position() - place);
    for (const Vec3& danger : dangers)
      if (glm::distance(next, danger) < glm::distance(place, danger)) return;
    chosen = thing->transform;
    best = score;
  });
  return chosen;
}

BotHoleController::Transforms BotHoleController::TargetsToExcludeForFindingClosest() const {
  return m_previousTarget ? Transforms{m_previousTarget} : Transforms();
}

bool BotHoleController::Take(Ref<Transform> found, float minSeconds, float maxSeconds) {
  // An empty find clears the target too, while targetObject and the timer keep their values.
  target = found;
  if (!found) return false;
  targetObject = found->object->Get<FallingObjectBehaviour>();
  changeTargetTimer = Time::worldNow + Random::Range(minSeconds, maxSeconds);
  return true;
}

// ---- Other holes

float BotHoleController::SquaredDistanceTo(const Hole& other) const {
  const Vec3 way = other.CurrentPosition() - m_hole->CurrentPosition();
  return glm::dot(way, way);
}

bool BotHoleController::LeadsAt(const Hole& other, Vec3 place) const {
  const Vec3 way = Flat(place - m_hole->CurrentPosition()), toOther = Flat(other.CurrentPosition() - m_hole->CurrentPosition());
  // True within about 45 degrees of the other hole's direction; how far away either lies doesn't
  // count. Multiplying by the lengths avoids a division, and a zero length gives false.
  return glm::dot(way, toOther) > 0.7f * glm::length(way) * glm::length(toOther);
}

std::vector<Ref<Hole>> BotHoleController::GetDangerousHoles() const {
  std::vector<Ref<Hole>> dangerous;
  // Equal size counts as danger too. The reach grows with the other hole: size 2 gives a squared
  // 100, so 10 units.
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidHoleTarget(hole) && hole->Size >= m_hole->Size && SquaredDistanceTo(*hole) <= hole->Size * 50) dangerous.push_back(hole);
  return dangerous;
}

bool BotHoleController::AreHoleAround() const {
  // Smaller holes count as well as bigger ones, and 5 is a plain distance here, not a squared one.
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidHoleTarget(hole) && hole->Size != m_hole->Size &&
        glm::distance(hole->transform->Position(), _cachedTransform->Position()) < 5)
      return true;
  return false;
}

Ref<Hole> BotHoleController::FindClosestStrongerHole() const {
  Ref<Hole> closest;
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles)
    if (IsValidStrongerHoleTarget(hole) && !hole->IsLocalPlayer && (!closest || SquaredDistanceTo(*hole) < SquaredDistanceTo(*closest)))
      closest = hole;
  return closest;
}

void BotHoleController::SelectExecutioner() {
  m_executioner = FindClosestStrongerHole();
  // With nobody to drive into, the size limit falls instead, so that the next search may find
  // something.
  m_ignoreFallingObjectSizeRestriction = !m_executioner;
  LogChannels::Debug.LogDebug(Format("[BotHoleController.SelectExecutioner] ignore falling object size restriction?: {0}",
                                     m_ignoreFallingObjectSizeRestriction ? "True" : "False"));
}

BotAction BotHoleController::HandleSuicide() {
  if (IsValidHoleTarget(m_executioner)) return BotAction::Suicide;
  // A dead or vanished one is forgotten, so the next step can look for food again or choose
  // another.
  m_executioner = {};
  return BotAction::None;
}

// ---- When to let go of a target

bool BotHoleController::IsTargetGone() const {
  if (!targetObject || targetObject->IsDestroyed() || !targetObject->object->IsActive()) return true;
  if (!targetObject->SwallowingHole) return false;
  if (targetObject->SwallowingHole != m_hole) return true;
  const Bounds bounds = targetObject->FallingObject()->JoinedBounds();
  // Gone once it is wholly below height 0, or once four times its wider half-extent is less than
  // the hole's size: 0.4 * 4 = 1.6 against size 2.
  return bounds.Max().y < 0 || std::max(bounds.extents.x, bounds.extents.z) * 4 < m_hole->Size;  // small things fall in as it passes
}

bool BotHoleController::DestroyTargetIfOutOfBounds() {
  // A thing that has dropped this far under the map is given up instead of being chased.
  if (!target || target->Position().y >= LostBelow) return false;
  if (targetObject) targetObject->ForceDisableObject(0);
  target = {};
  return true;
}

bool BotHoleController::TargetObjectReachedButCannotEat() const {
  // Even after the timeout only a sleeping body counts as stuck, since one that still moves may
  // yet tip in. A thing without a body is left to the target's timer.
  if (!m_targetReached || !targetObject || targetObject->IsDestroyed() || Time::worldNow < m_targetReachedTimer) return false;
  const Ref<RigidBody> body = targetObject->FallingObject()->RB;
  return body && body->IsSleeping();
}

bool BotHoleController::TargetObjectNowIsOnlyForPlayer() const { return targetObject && targetObject->FallingObject()->OnlyForPlayer; }

// ---- Movement

void BotHoleController::HandleTargetReached(Vec3 place) {
  const Vec3 way = Flat(place - _cachedTransform->Position());
  m_lastTargetDistance = glm::dot(way, way);
  const bool isReached = m_lastTargetDistance < TargetReachedDistance;
  // Set only on arrival; set on each step spent there, it would never run out.
  if (isReached && !m_targetReached) m_targetReachedTimer = Time::worldNow + m_unstuckTimeout;
  m_targetReached = isReached;
}

void BotHoleController::MoveToTargetWithPhysics(Vec3 place) {
  HandleTargetReached(place);
  // Arrival means a squared 0.1, about 0.32 units, and the hole then rests there until the target
  // is given up or falls in.
  if (m_targetReached) return m_holeRigidbody->SetVelocity(Vec3(0));
  const Ref<game::HolePhysicsRevampConfig> physics = HolePhysicsRevampConfig();
  const float speed = m_hole->Speed() * (physics ? physics->BotHoleBaseSpeed : 10);
  const Vec3 way = Flat(place - _cachedTransform->Position());
  // Not past the target within one step, or a fast hole would swing round it for ever.
  m_holeRigidbody->SetVelocity(Normalised(way) * std::min(speed, glm::length(way) / Time::delta));
  SetDirection(way);
}

// Moves the transform directly, unlike MoveToTargetWithPhysics. A caller that uses it should
// return BotAction::None, or OnPhysicsStep would drive the body in the same step as well.
void BotHoleController::TryTranslate(Vec3 place, float speedModifier, bool setDirection) {
  HandleTargetReached(place);
  const Vec3 from = _cachedTransform->Position(), way = place - from;
  const float step = speedModifier * _sensitivity * Time::delta * m_hole->Speed(), distance = glm::length(way);
  // The first case ends exactly on the place and also covers a distance of 0, which the second
  // would divide by.
  const Vec3 move = Flat(distance <= step ? way : way * (step / distance));
  // Within one unit the heading stays, because tiny moves would make the hole spin.
  if (setDirection && m_lastTargetDistance >= 1) SetDirection(move);
  _cachedTransform->SetPosition(from + move);
}

void BotHoleController::SetDirection(Vec3 direction) {
  // Angle 0 looks along +z, and a way along +x gives 90 degrees. A direction of almost no length
  // keeps the old heading.
  if (glm::length(direction) > Tiny) m_hole->SetRotation(glm::angleAxis(std::atan2(direction.x, direction.z), Vec3(0, 1, 0)));
}

float BotHoleController::GetSpeedModifier() const {
  const Ptr<GeneralConfig> config = ABTestLoader::GetRemoteConfig<GeneralConfig>();
  if (!config->ModifySpeed) return 1;
  // Level 10 gives the middle between both modifiers; from level 20 on the end value holds.
  return glm::mix(config->StartSpeedModifier, config->EndSpeedModifier, std::clamp(float(m_hole->Level) / 20, 0.f, 1.f));
}

}  // namespace game

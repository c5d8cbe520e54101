/*
 * Makes people near the player's hole run from it. When the game starts, Activate hangs a trigger
 * beside the hole's own; people who enter it go into m_fleeing, the list that two coroutines
 * share. Steer picks a few at a time and writes their target direction and whether there is ground
 * ahead; Move reads both each frame to turn and shift them. Somebody with no ground ahead leaves
 * the list and jumps. Cancelling m_cts stops both loops and pending jumps.
 */
#include "game/map/FleeingService.h"

#include <algorithm>
#include <span>

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/core/EditorConstants.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleTrigger.h"

namespace game {

// Squared lengths below this, about 0.03 in length, are too short to give a direction.
constexpr float MinSqrMagnitude = 0.001f;

static Vec3 ForwardOf(const Transform& transform) { return transform.Rotation() * Vec3(0, 0, 1); }

void FleeingConfig::Describe(Fields& f) {
  f(NAMED(m_minimumHoleLevel))(NAMED(m_steeringUpdateSpeed))(NAMED(m_updatesPerIteration))(NAMED(m_triggerMinSize))(
      NAMED(m_triggerMaxSize));
  f(NAMED(m_triggerMinHeight))(NAMED(m_triggerMaxHeight))(NAMED(m_edgeLookaheadDistance))(NAMED(m_groundCheckRayLength));
  f(NAMED(m_avoidanceDistance))(NAMED(m_rotationSpeed))(NAMED(m_raycastHeight))(NAMED(m_avoidanceLayer))(NAMED(m_jumpAnimation));
  f(NAMED(m_jumpHeight))(NAMED(m_jumpForwardForce))(NAMED(m_jumpDuration))(NAMED(m_splashEffectPrefab))(NAMED(m_effectLifetime));
  f(NAMED(m_reactions));
}

FleeingService::FleeingService(Ptr<GameSessionService> session, Ref<FleeingConfig> config)
    : m_gameSessionService(session), m_config(config) {
  session->OnGameStarted.Add(this, &FleeingService::Activate);
}

void FleeingService::Dispose() {
  m_cts.Cancel();
  m_fleeing.clear();
  m_gameSessionService->OnGameStarted.Remove(this, &FleeingService::Activate);
  if (m_currentHole) m_currentHole->OnLevelChanged.Remove(this, &FleeingService::UpdateTriggerSize);
  if (m_fleeTrigger) Destroy(m_fleeTrigger->object);
}

void FleeingService::Activate() {
  // An existing trigger means a repeated start, which would otherwise run both loops twice.
  if (!m_config || m_fleeTrigger || !m_gameSessionService->CurrentHole) return;
  m_currentHole = m_gameSessionService->CurrentHole;
  const Ref<SceneObject> trigger =
      SceneObject::Make("FleeingPeopleTrigger", m_currentHole->references.fallingObjectTrigger->transform->Parent());
  m_fleeTrigger = trigger->Add<Collider>();
  m_fleeTrigger->shape = Collider::Shape::Capsule;
  m_fleeTrigger->trigger = true;
  trigger->Add<HoleTriggerFleeingPeople>()->m_fleeingService = this;
  UpdateTriggerSize(m_currentHole->Level);
  m_currentHole->OnLevelChanged.Add(this, &FleeingService::UpdateTriggerSize);
  for (const Ref<FallingObject>& thing : m_gameSessionService->StaticFallingObjects)
    if (thing && thing->ObjectType == FallingObjectType::Building)
      if (const Ref<MeshRenderer> drawn = thing->object->GetBelow<MeshRenderer>(true)) m_houses.emplace_back(thing, drawn);
  Start(Move(m_cts));
  Start(Steer(m_cts));
}

void FleeingService::UpdateTriggerSize(int) {
  // The level passed in is not used. With the default config, halfway through the levels t is 0.5,
  // the radius 1.25 and the size 2.5 by 5.5 by 2.5.
  const float t = std::clamp(m_currentHole->LevelLerp(), 0.f, 1.f);
  const float radius = std::lerp(m_config->m_triggerMinSize, m_config->m_triggerMaxSize, t);
  m_fleeTrigger->size = {2 * radius, std::lerp(m_config->m_triggerMinHeight, m_config->m_triggerMaxHeight, t), 2 * radius};
}

// ---- Who flees

bool FleeingService::IsRegistered(const FallingObject& person) const {
  return std::any_of(m_fleeing.begin(), m_fleeing.end(), [&](const auto& one) { return one.FallingObject.Get() == &person; });
}

void FleeingService::RegisterFallingObject(FallingObject& person) {
  const Ref<MovableAnimation> animation = person.Get<MovableAnimation>();
  // The empty check has to precede the draw below. IsRegistered keeps somebody who enters again
  // from getting a second entry, and with it a double step each frame.
  if (!animation || m_currentHole->Level < m_config->m_minimumHoleLevel || m_config->m_reactions.empty() || IsRegistered(person)) return;
  const FleeingReaction& reaction = m_config->m_reactions[Random::Range(0, int(m_config->m_reactions.size()))];
  // His present facing serves as the target until Steer gets to him.
  m_fleeing.push_back({&person, reaction, ForwardOf(*person.transform)});
  animation->StartFleeing(reaction);
}

void FleeingService::UnregisterFallingObject(FallingObject& person) {
  std::erase_if(m_fleeing, [&](const auto& one) { return one.FallingObject.Get() == &person; });
  person.EnableRotation();
}

void HoleTriggerFleeingPeople::OnTriggerEnter(Collider& other) {
  if (other.object->tag != EditorConstants::Tags::FALLING_OBJECT_PEOPLE || !m_fleeingService) return;
  if (const Ref<FallingObject> person = other.object->GetAbove<FallingObject>()) m_fleeingService->RegisterFallingObject(*person);
}

// ---- Where they run

Task<> FleeingService::Move(Token token) {
  while (!co_await Quietly(NextFrame(token))) {
    if (Time::worldDelta == 0) continue;
    std::erase_if(m_fleeing, [](const auto& one) { return !one.FallingObject || !one.FallingObject->object->IsActive(); });
    // Backwards, because the erase below and FallIntoSea both remove entry i; the entries still to
    // come keep their places.
    for (size_t i = m_fleeing.size(); i-- > 0;) {
      FleeingCharacterReference& one = m_fleeing[i];
      FallingObject& person = *one.FallingObject;
      if (person.IsFalling()) continue;
      if (!person.IsFleeing()) {  // used again, for somebody else
        m_fleeing.erase(m_fleeing.begin() + ptrdiff_t(i));
        continue;
      }
      if (person.RB->kinematic) person.Get<MovableAnimation>()->StartFleeing(one.Reaction);  // got away from a rim: runs on
      const Vec3 now = ForwardOf(*person.transform);
      const float heading = std::atan2(now.x, now.z);
      float turn = std::atan2(one.m_targetDirection.x, one.m_targetDirection.z) - heading;
      // The remainder picks the shorter way round: from 170 to -170 degrees the difference is
      // -340, which becomes 20. At speed 2 and a frame of 0.02 seconds he turns 4% of that, 0.8
      // degrees. The cap at 1 prevents overshooting in a long frame.
      turn = std::remainder(turn, 2 * glm::pi<float>()) * std::min(1.f, Time::worldDelta * m_config->m_rotationSpeed);
      const Vec3 forward(std::sin(heading + turn), 0, std::cos(heading + turn));
      Vec3 step = one.m_hasGroundAhead ? forward * one.Reaction.m_runSpeed * Time::worldDelta : Vec3(0);
      for (int walls = 0; walls < 2; ++walls) {  // in a corner
        const Vec3 wall = WallBefore(person.transform->Position(), step);
        if (wall == Vec3(0)) break;
        // Takes out only the part that leads into the wall: step (-0.1, 0, 0.05) against wall (1,
        // 0, 0) becomes (0, 0, 0.05). A step leading out stays whole, so somebody inside can
        // leave.
        step -= wall * std::min(0.f, glm::dot(step, wall));
      }
      person.transform->SetPose(person.transform->Position() + step, FromAngles({0, glm::degrees(heading + turn), 0}));
      // Has to come last: it erases this entry, and the reference to it is dead afterwards.
      if (!one.m_hasGroundAhead) FallIntoSea(person);
    }
  }
}

// The nearer somebody is to the hole, and so the better he is seen, the more often it is his turn.
Task<> FleeingService::Steer(Token token) {
  // The pointers lead into m_fleeing and hold only until it next changes, so they are collected
  // anew after each wait and used up before the next.
  std::vector<std::pair<float, FleeingCharacterReference*>> waiting;
  while (!co_await Quietly(Delay(m_config->m_steeringUpdateSpeed, Clock::World, token))) {
    FindWalls();
    waiting.clear();
    const Vec3 hole = m_currentHole->HoleMovementTransform()->Position();
    for (FleeingCharacterReference& one : m_fleeing) {
      if (!one.FallingObject || one.FallingObject->IsFalling()) continue;
      const Vec3 way = one.FallingObject->transform->Position() - hole;
      // One round of waiting at distance 3 gives 1/10, five rounds at distance 7 give 5/50, the
      // same. Waiting raises the value, so distance delays a turn without ruling it out. The 1
      // avoids a division by zero right at the hole.
      waiting.emplace_back(float(++one.m_waited) / (1 + glm::dot(way, way)), &one);
    }
    const size_t count = std::min(size_t(m_config->m_updatesPerIteration), waiting.size());
    std::partial_sort(waiting.begin(), waiting.begin() + ptrdiff_t(count), waiting.end(), std::greater());
    for (const auto& [urgency, one] : std::span(waiting).first(count)) {
      const Transform& person = *one->FallingObject->transform;
      one->m_waited = 0;
      one->m_hasGroundAhead = HasGroundAhead(person.Position(), ForwardOf(person));
      SteerFallingObject(*one);
    }
  }
}

bool FleeingService::HasGroundAhead(Vec3 position, Vec3 forward) const {
  // With the defaults the ray starts 2 ahead and 0.5 up and is 5 long, so ground down to 4.5 below
  // his position counts. Hits are searched until one is ground, so a thing lying on it doesn't
  // hide it.
  const Vec3 from = position + forward * m_config->m_edgeLookaheadDistance + Vec3(0, m_config->m_raycastHeight, 0);
  for (const Hit& hit : Physics::Cast({from, {0, -1, 0}}, m_config->m_groundCheckRayLength, 0, {.triggers = false}))
    if (hit.collider->object->tag == EditorConstants::Tags::INFINITE_TOWER_GROUND) return true;
  return false;
}

// As they are drawn: their colliders are much narrower.
void FleeingService::FindWalls() {
  constexpr float HalfWidth = 0.3f;  // of a person
  m_walls.clear();
  for (const auto& [house, drawn] : m_houses) {
    if (!house || !drawn || !house->object->IsActive() || house->IsFalling()) continue;
    const Bounds bounds = drawn->WorldBounds();
    m_walls.push_back({bounds.center, bounds.extents + HalfWidth});
  }
}

// Which way the wall of a house looks that this step leads into, or nowhere. Inside one: the nearest wall.
Vec3 FleeingService::WallBefore(Vec3 person, Vec3 step) const {
  for (const Bounds& house : m_walls) {
    const Vec3 from = person - house.center, to = from + step;
    if (std::abs(to.x) >= house.extents.x || std::abs(to.z) >= house.extents.z) continue;
    // The larger excess over the extents names the wall. With extents 5 and 3, somebody at x 6, z
    // 1 is 1 past in x and -2 in z, so it is the x wall. Inside, both are negative and the larger
    // one belongs to the nearest wall.
    if (std::abs(from.x) - house.extents.x > std::abs(from.z) - house.extents.z) return {from.x > 0 ? 1 : -1, 0, 0};
    return {0, 0, from.z > 0 ? 1 : -1};
  }
  return Vec3(0);
}

// What else stands in his way, likewise.
Vec3 FleeingService::ObstacleAhead(const Transform& person) const {
  uint32_t layers = 0;
  for (int layer : m_config->m_avoidanceLayer) layers |= 1u << layer;
  const Ray ahead{person.Position() + Vec3(0, m_config->m_raycastHeight, 0), ForwardOf(person)};
  for (const Hit& hit : Physics::Cast(ahead, m_config->m_avoidanceDistance, 0, {.layers = layers, .triggers = false})) {
    if (hit.collider->object.Get() == person.object.Get()) continue;
    const Vec3 normal(hit.normal.x, 0, hit.normal.z);
    // A level floor's normal has no horizontal part, so it counts as no obstacle. The first hit
    // that isn't his own object decides.
    return glm::dot(normal, normal) > MinSqrMagnitude ? glm::normalize(normal) : Vec3(0);
  }
  return Vec3(0);
}

// Away from the hole, but along what is in the way.
void FleeingService::SteerFallingObject(FleeingCharacterReference& one) const {
  const Transform& person = *one.FallingObject->transform;
  Vec3 away = person.Position() - m_currentHole->HoleMovementTransform()->Position();
  away.y = 0;
  // Right over the hole's centre there is no way to prefer, and the old target stays.
  if (glm::dot(away, away) < MinSqrMagnitude) return;
  away = one.m_targetDirection = glm::normalize(away);
  if (const Vec3 out = WallBefore(person.Position(), Vec3(0)); out != Vec3(0)) {  // he stood under a roof
    one.m_targetDirection = out;
    return;
  }
  Vec3 normal = WallBefore(person.Position(), away * m_config->m_avoidanceDistance);
  if (normal == Vec3(0)) normal = ObstacleAhead(person);
  if (normal == Vec3(0)) return;
  // At right angles to the normal, and the side closer to away wins: for away (0.6, 0, 0.8) and
  // normal (-1, 0, 0), along is (0, 0, 1) with a product of 0.8, so he runs along +z.
  const Vec3 along(normal.z, 0, -normal.x);
  one.m_targetDirection = glm::dot(away, along) > glm::dot(away, -along) ? along : -along;
}

// ---- The sea

void FleeingService::FallIntoSea(FallingObject& person) {
  // Keeps him alive through the next call, which drops the list's reference.
  const Ref<FallingObject> jumping = &person;
  // Off the list first, or Move would go on setting his pose during the jump.
  UnregisterFallingObject(person);
  person.Get<MovableAnimation>()->SetAnimation(m_config->m_jumpAnimation);
  person.RB->SetVelocity(person.RB->Velocity() + ForwardOf(*person.transform) * m_config->m_jumpForwardForce +
                         Vec3(0, m_config->m_jumpHeight, 0));
  Start(Drop(jumping, m_cts));
}

Task<> FleeingService::Drop(Ref<FallingObject> person, Token token) {
  if (co_await Quietly(Delay(m_config->m_jumpDuration, Clock::Scaled, token)) || !person || person->IsFalling()) co_return;
  // As triggers his colliders no longer hold him up, so he sinks through what he lands on.
  for (const Ref<Collider>& collider : person->Colliders) collider->trigger = true;
  if (!m_config->m_splashEffectPrefab) co_return;
  const Ref<SceneObject> splash = Instantiate(m_config->m_splashEffectPrefab, {.position = person->transform->Position()});
  if (!co_await Quietly(Delay(m_config->m_effectLifetime, Clock::Scaled, token))) Destroy(splash);
}

void FleeingRemoteConfig::Describe(Fields& f) { f(NAMED(Enabled)); }

void FleeingReaction::Describe(Fields& f) { f(NAMED(m_animation))(NAMED(m_runSpeed)); }

}  // namespace game

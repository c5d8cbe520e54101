/*
 * Picks a direction for a hole on each physics step by asking three rules in order: flight from
 * wider holes, pursuit of narrower ones, then the search for food. The first that answers wins,
 * and the last one returns a vector in any case, so there is one to flatten and steer by. Only the
 * food search keeps state between steps: its target and when it was chosen.
 */
#include "samples/RivalSteering.h"

#include "engine/base/Random.h"
#include "engine/motion/SplineFollower.h"

namespace samples {

void RivalSteering::OnPhysicsStep() {
  Hole& hole = *Get<Hole>();
  if (hole.IsDead()) return;
  std::optional<Vec3> way = Flee();
  if (!way) way = Hunt();
  if (!way) way = Forage();
  const Vec2 flat(way->x, way->z);
  // A way shorter than 0.1 means standing still, which also keeps a zero vector out of normalize.
  hole.Steer(glm::length(flat) < 0.1f ? Vec2(0) : glm::normalize(flat));
}

std::optional<Vec3> RivalSteering::Flee() const {
  const Ref<Hole> own = Get<Hole>();
  const Vec3 place = transform->Position();
  Vec3 away(0);
  for (const Ref<Hole>& other : FindAll<Hole>()) {
    // The comparison lets equal widths pass in peace, and so skips this hole itself.
    if (other->IsDead() || other->Width() <= own->Width()) continue;
    const Vec3 between = place - other->transform->Position();
    // A hole 10 wide is fled by one 4 wide within 5 + 4 + 3 = 12. The small offset gives a
    // direction even when both centers coincide.
    if (glm::length(between) < other->Width() / 2 + own->Width() + 3) away += glm::normalize(between + Vec3(0.01f, 0, 0));
  }
  if (away == Vec3(0)) return {};
  for (int axis : {0, 2})  // along the edge of the town, not against it
    if (std::abs(place[axis]) > range) away[axis] = place[axis] > 0 ? -1 : 1;
  return away;
}

std::optional<Vec3> RivalSteering::Hunt() const {
  const Ref<Hole> own = Get<Hole>();
  for (const Ref<Hole>& other : FindAll<Hole>()) {
    const Vec3 way = other->transform->Position() - transform->Position();
    // Takes the first hole found in reach, not the nearest or the widest.
    if (!other->IsDead() && other->Width() < own->Width() && glm::length(way) < own->Width() + 12) return way;
  }
  return {};
}

Vec3 RivalSteering::Forage() {
  const Ref<Hole> own = Get<Hole>();
  const Vec3 place = transform->Position();
  // A target already falling into this very hole is kept, so that the hole stays beneath it until
  // it has sunk.
  const bool isOver =
      !m_target || m_target->IsEaten() || !m_target->object->IsActive() || (m_target->FallsInto() && m_target->FallsInto() != own);
  const bool hasGoneDown = !isOver && m_target->transform->Position().y < -0.6f;  // until then it waits below it
  if (isOver || hasGoneDown || Time::now - m_chosenAt > 3) {
    m_target = {};
    m_chosenAt = Time::now;
    float best = 0;
    for (Edible* edible : Edible::All()) {
      if (!edible->IsStanding() || edible->size > own->Level() || edible->isWalking) continue;
      // Size 2 at distance 7 is worth 2 / 10 = 0.2 and size 1 at distance 1 is worth 1 / 4 = 0.25,
      // before the random extra. The 3 keeps the divisor above zero.
      const float worth = (float(edible->size) + Random::Range(0.f, 0.5f)) / (3 + glm::distance(place, edible->transform->Position()));
      if (worth <= best) continue;
      best = worth;
      m_target = edible;
    }
  }
  // Without a target the zero way makes OnPhysicsStep stop the hole.
  return m_target ? m_target->transform->Position() - place : Vec3(0);
}

void RivalSteering::Describe(Fields& fields) { fields(NAMED(range)); }

}  // namespace samples

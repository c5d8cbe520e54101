/*
 * Runs a timed match: each physics step removes what has fallen too far, lets bigger holes swallow
 * smaller ones, then checks the clock. The holes are gathered once at the start, and swallowing,
 * placing and ranking all use that list. When time is out, the end is raised once.
 */
#include "samples/Match.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"

namespace samples {

void Match::OnStarted() {
  m_holes = FindAll<Hole>();
  m_start = Time::now;
  Physics::gravity = {0, gravity, 0};
}

void Match::OnPhysicsStep() {
  constexpr float Bottom = -40;
  // Walks a copy, so the list of edibles may change while they vanish.
  for (Edible* edible : std::vector(Edible::All()))  // what fell past everything
    if (!edible->IsEaten() && edible->transform->Position().y < Bottom) edible->Vanish(0);
  for (const Ref<Hole>& big : m_holes)
    for (const Ref<Hole>& small : m_holes) {
      // The smaller circle lies wholly inside when the centres are no farther apart than this:
      // widths 10 and 4 give 3. Equal widths, and a hole against itself, give 0 and are skipped.
      const float reach = (big->Width() - small->Width()) / 2;
      if (big->IsDead() || small->IsDead() || reach <= 0) continue;
      if (glm::distance(big->transform->Position(), small->transform->Position()) > reach) continue;
      big->Swallow(*small);
      Start(Return(small));
    }
  if (m_hasEnded || SecondsLeft() > 0) return;
  m_hasEnded = true;
  // The scale is shared by everything that uses Time, so OnDestroyed sets it back to 1.
  Time::scale = 0;
  ended.Raise();
}

Task<> Match::Return(Ref<Hole> hole) {
  co_await Delay(secondsAway);
  if (hole) hole->Return(FreePlaceFor(*hole));
}

Vec3 Match::FreePlaceFor(const Hole& hole) const {  // far from the others
  Vec3 best(0);
  float farthest = -1;
  // Of thirty random places, the one with the most room to its nearest living hole wins. If none
  // gets above -1, the middle stays.
  for (int i = 0; i < 30; ++i) {
    const Vec3 place(Random::Range(-range, range), 0, Random::Range(-range, range));
    float nearest = 1e9f;
    for (const Ref<Hole>& other : m_holes)
      if (other.Get() != &hole && !other->IsDead())
        nearest = std::min(nearest, glm::distance(other->transform->Position(), place) - other->Width());
    if (nearest <= farthest) continue;
    farthest = nearest;
    best = place;
  }
  return best;
}

std::vector<Ref<Hole>> Match::Ranking() const {
  std::vector<Ref<Hole>> ranking = m_holes;
  // Stable, so holes with equal points keep their order and do not swap rows.
  std::stable_sort(ranking.begin(), ranking.end(), [](const Ref<Hole>& a, const Ref<Hole>& b) { return a->Points() > b->Points(); });
  return ranking;
}

void Match::PlayAgain() { Scenes::Open(object->InScene()->address); }

void Match::Describe(Fields& fields) {
  fields(NAMED(seconds))(NAMED(gravity))(NAMED(range))(NAMED(secondsAway)).Operation<&Match::PlayAgain>("PlayAgain");
}

}  // namespace samples

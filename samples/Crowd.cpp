/*
 * Fills the paths with walking edibles at the start and then tops them up one at a time. OnFrame
 * forgets those that were eaten or destroyed, and below the limit it looks for a free place and
 * sends another. Send does the set-up for both ways.
 */
#include "samples/Crowd.h"

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "samples/Walker.h"

namespace samples {

template <class T> static const T& AnyOf(const std::vector<T>& all) { return all[Random::Range(0, int(all.size()))]; }

void Crowd::OnStarted() {
  if (templates.empty()) return;
  // Spreads them evenly with some jitter. With four on a path, the second lands between 1.35 / 4
  // and 1.65 / 4, about 0.34 to 0.41, so neighbours never swap places.
  for (const Ref<Spline>& path : paths)
    for (int i = 0; i < onEachPath; ++i) Send(*path, (float(i) + Random::Range(-0.15f, 0.15f) + 0.5f) / float(onEachPath));
}

void Crowd::OnFrame() {
  if (Time::now < m_next || templates.empty() || paths.empty()) return;
  m_next = Time::now + Random::Range(everySeconds.x, everySeconds.y);
  std::erase_if(m_moving, [](const Ref<Edible>& one) { return !one || one->IsEaten(); });
  if (int(m_moving.size()) < most) SendAnother();
}

Spline& Crowd::AnyPath() const {  // long ones more often
  float length = 0;
  for (const Ref<Spline>& path : paths) length += path->Length();
  // With paths of 30 and 10, a place of 34 leaves 4 after the first and falls below zero at the
  // second. The last path catches what rounding leaves over.
  float place = Random::Range(0.f, length);
  for (const Ref<Spline>& path : paths)
    if ((place -= path->Length()) < 0) return *path;
  return *paths.back();
}

void Crowd::SendAnother() {
  // After 50 failed attempts it gives up until OnFrame's next turn, so a crowded map cannot stall
  // the frame.
  for (int attempt = 0; attempt < 50; ++attempt) {
    Spline& path = AnyPath();
    const float place = Random::Range(0.f, 1.f);
    if (!IsFree(path.Position(place))) continue;
    Send(path, place);
    return;
  }
}

bool Crowd::IsFree(Vec3 place) const {
  const Vec3 seen = Camera::Main()->WorldToViewport(place);
  // The margin is a fifth of the view on each side: -0.2 to 1.2 counts as seen.
  if (seen.z > 0 && std::abs(seen.x - 0.5f) < 0.7f && std::abs(seen.y - 0.5f) < 0.7f) return false;
  if (!solid) return true;
  for (const Ref<Collider>& near : Physics::Overlap(place, Vec3(9, 4, 9), {.layers = 1u << Edible::OnGround, .triggers = false}))
    if (const Ref<SplineFollower> other = near->Get<SplineFollower>(); other && other->playing) return false;
  return true;
}

void Crowd::Send(Spline& path, float place) {
  const bool isSmallOver = player->Level() > lastLevelForSmall;
  Ref<SceneObject> chosen = AnyOf(templates);
  // Draws again while the choice is too small for the player's level. After 20 more draws it sends
  // nobody, as the templates may all be small.
  for (int i = 0; isSmallOver && chosen->Get<Edible>()->size <= small; ++i) {
    if (i == 20) return;
    chosen = AnyOf(templates);
  }
  const Ref<SceneObject> one = Instantiate(chosen, {.parent = transform, .active = false});
  one->Get<RigidBody>()->kinematic = true;
  one->Get<Collider>()->trigger = !solid;
  const Ref<Edible> edible = one->Get<Edible>();
  edible->returns = false;
  edible->isWalking = true;
  const Ref<SplineFollower> walk = one->Add<SplineFollower>();
  walk->speed = Random::Range(speed.x, speed.y);
  walk->backward = bothWays && Random::Range(0, 2) == 0;
  walk->SetPath(&path);
  walk->SetOffset(Random::Range(offset.x, offset.y));
  // Keeps the fraction only, so a place beyond either end wraps round: 1.1 becomes 0.1.
  walk->SetPlace(place - std::floor(place));
  if (!solid) one->Add<Walker>();
  one->SetActive(true);
  m_moving.push_back(edible);
}

void Crowd::Describe(Fields& fields) {
  fields(NAMED(templates))(NAMED(paths))(NAMED(onEachPath))(NAMED(most))(NAMED(everySeconds))(NAMED(speed))(NAMED(offset));
  fields(NAMED(bothWays))(NAMED(solid))(NAMED(player))(NAMED(lastLevelForSmall))(NAMED(small));
}

}  // namespace samples

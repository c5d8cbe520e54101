/*
 * Holds a hole's level, points and life. Swallowing raises ate or kills another hole, then Gain
 * counts the points and may raise the level, which changes the width of body, mover and look.
 */
#include "samples/Hole.h"

#include "engine/physics/Collider.h"
#include "samples/HoleLook.h"

namespace samples {

void Hole::OnCreated() {
  Fit();
  m_look->SetWidth(Width());
}

// Level 1 reads entry 0. At the top level or past the end of the list the answer is 0, which stops
// growth in Gain.
int Hole::NeededExperience() const { return m_level < mostLevel && m_level <= int(experienceFor.size()) ? experienceFor[m_level - 1] : 0; }

void Hole::Steer(Vec2 direction) {
  const Vec3 place = transform->Position();
  transform->SetPosition({place.x, 0, place.z});  // whatever falls in pushes it down
  Get<RigidBody>()->SetVelocity(m_isDead ? Vec3(0) : Vec3(direction.x, 0, direction.y) * Speed());
}

void Hole::Swallow(Edible& edible) {
  // Listeners are told first, while the edible is not yet marked as eaten and the hole still has
  // its old level.
  ate.Raise(edible);
  edible.Vanish(0.15f * float(m_level));  // a wide hole shows more of its depth
  Gain(edible.points);
}

void Hole::Swallow(Hole& other) {
  other.Die(*this);
  Gain(5 * other.m_level);
}

// Rises by one level at most per call and keeps the rest: 8 experience and 5 points against a need
// of 10 leave 3.
void Hole::Gain(int points) {
  m_points += points;
  m_experience += points;
  const int needed = NeededExperience();
  if (needed == 0 || m_experience < needed) return;
  m_experience -= needed;
  ++m_level;
  Fit();
  m_look->GrowTo(Width());
  grew.Raise();
}

void Hole::Fit() {
  m_body->transform->SetLocalScale({Width(), 1, Width()});
  m_mover->transform->SetLocalScale(Vec3(Width() / 2));
}

void Hole::Die(const Hole& eater) {
  m_isDead = true;
  m_body->SetActive(false);
  m_look->object->SetActive(false);
  // Whatever was still falling in is put back on the ground; what was already eaten goes on
  // vanishing.
  for (Edible* edible : std::vector(Edible::All()))
    if (edible->FallsInto() == this && !edible->IsEaten()) edible->StayOut();
  died.Raise(eater);
}

void Hole::Return(Vec3 place) {
  m_isDead = false;
  transform->SetPosition(place);
  m_body->SetActive(true);
  m_look->object->SetActive(true);
}

void Hole::Touch(Collider& other, bool touch) {
  Physics::Ignore(other, *m_wall, !touch);
  Physics::Ignore(other, *m_floor, !touch);
}

void Hole::Describe(Fields& fields) {
  fields(NAMED(name))(NAMED(baseSpeed))(NAMED(mostLevel))(NAMED(experienceFor))(NAMED(width))(NAMED(speed));
  fields(NAMED(m_body))(NAMED(m_wall))(NAMED(m_floor))(NAMED(m_mover))(NAMED(m_look));
}

}  // namespace samples

/*
 * Takes a thing from standing on the ground to falling, eaten and, if it returns, standing again.
 * The layer, m_hole and m_isEaten change together along that way. FallInto begins it, StayOut
 * undoes it, and Vanish ends it through GoAway.
 */
#include "samples/Edible.h"

#include "engine/motion/SplineFollower.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "samples/Hole.h"

namespace samples {

static std::vector<Edible*> s_all;

const std::vector<Edible*>& Edible::All() { return s_all; }

void Edible::OnCreated() {
  m_body = Get<RigidBody>();
  m_home = transform->Position();
  m_homeRotation = transform->Rotation();
}

void Edible::OnEnabled() {
  m_index = s_all.size();
  s_all.push_back(this);
}

// Removes itself without a search: the last entry moves into the gap and takes over its index.
// Order in the list is therefore not kept. For the last entry itself the first two steps change
// nothing.
void Edible::OnDisabled() {
  s_all.back()->m_index = m_index;
  s_all[m_index] = s_all.back();
  s_all.pop_back();
}

void Edible::FallInto(Hole& hole) {
  // Must come first: the new hole may be among the ignored ones, and its walls would then not hold
  // the thing.
  MeetAgain();
  m_hole = &hole;
  object->layer = InHole;
  m_body->interpolate = true;
  if (const Ref<MeshRenderer> look = Get<MeshRenderer>()) look->move = "fall";  // people throw up their arms
  if (!isWalking) return;
  isWalking = false;  // from here on it is a thing like any other, with the speed that it had
  const Ref<SplineFollower> walk = Get<SplineFollower>();
  walk->playing = false;
  m_body->kinematic = false;
  Get<Collider>()->trigger = false;
  m_body->SetVelocity(transform->Rotation() * Vec3(0, 0, 1.4f * walk->speed));
}

void Edible::StayOut() {
  m_hole = {};
  object->layer = OnGround;
  m_body->interpolate = false;
  if (const Ref<MeshRenderer> look = Get<MeshRenderer>()) look->move.clear();
  MeetAgain();
}

void Edible::Vanish(float sink) {
  m_isEaten = true;
  object->layer = Eaten;
  Start(GoAway(sink));
}

Task<> Edible::GoAway(float sink) {
  co_await Delay(sink);
  // The object may have been destroyed during the wait, so this is asked after each one before
  // members are touched.
  if (!IsAlive()) co_return;
  if (!returns) {
    Destroy(object);
    co_return;
  }
  object->SetActive(false);
  co_await Delay(SecondsAway);
  if (!IsAlive()) co_return;
  m_isEaten = false;
  // Restores the layer and clears the hole before the object is active and listed in All again.
  StayOut();
  transform->SetPose(m_home, m_homeRotation);
  object->SetActive(true);
}

void Edible::Ignore(Hole& hole) {
  if (std::find(m_ignored.begin(), m_ignored.end(), &hole) != m_ignored.end()) return;
  m_ignored.push_back(&hole);
  hole.Touch(*Get<Collider>(), false);
}

void Edible::MeetAgain() {
  for (const Ref<Hole>& hole : m_ignored)
    if (hole) hole->Touch(*Get<Collider>(), true);
  m_ignored.clear();
}

void Edible::Describe(Fields& fields) { fields(NAMED(size))(NAMED(points))(NAMED(returns))(NAMED(sound)); }

}  // namespace samples

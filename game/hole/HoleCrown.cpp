/*
 * Keeps this object on the transform given to SitOn, following its place and scale late in each
 * frame while spinning on its own; before SitOn it stays where it is.
 */
#include "game/hole/HoleCrown.h"

#include "engine/base/Time.h"

namespace game {

void HoleCrown::SitOn(Ref<Transform> worn, Vec3 place) {
  m_worn = worn;
  m_place = place;
}

void HoleCrown::OnLateFrame() {
  if (!m_worn) return;
  const Quat turn = glm::angleAxis(glm::radians(m_rotationSpeed * Time::delta), Vec3(0, 1, 0));
  transform->SetPose(Vec3(m_worn->ToWorld() * Vec4(m_place, 1)), transform->Rotation() * turn);
  transform->SetLocalScale(Vec3(m_size * m_worn->WorldScale().x));
}

void HoleCrown::Describe(Fields& f) { f(NAMED(m_rotationSpeed))(NAMED(m_size)); }

}  // namespace game

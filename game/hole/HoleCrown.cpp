#include "game/hole/HoleCrown.h"

#include <algorithm>

#include "engine/base/Time.h"

namespace game {

void HoleCrown::SetSize(float ratio) {
  ratio = std::clamp(ratio, 0.f, 1.f);
  transform->SetLocalPosition({0, 15 * ratio, 0});
  transform->SetLocalScale(Vec3(0.35f + 2.9f * ratio));
}

void HoleCrown::OnFrame() {
  const Quat turn = glm::angleAxis(glm::radians(m_rotationSpeed * Time::delta), Vec3(0, 1, 0));
  m_crownTransform->SetLocalRotation(m_crownTransform->LocalRotation() * turn);
}

void HoleCrown::Describe(Fields& f) { f(NAMED(m_rotationSpeed))(NAMED(m_crownTransform)); }

}  // namespace game

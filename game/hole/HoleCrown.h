#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Turns on the head of the hole that leads.
class HoleCrown : public Component {
public:
  void SitOn(Ref<Transform> worn, Vec3 place);  // place: on it, in widths of the hole
  void OnEnabled() override { OnLateFrame(); }
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  float m_rotationSpeed = 60;  // degrees a second
  float m_size = 0.33f;        // in widths of the hole
  Ref<Transform> m_worn;
  Vec3 m_place{0};
};

}  // namespace game

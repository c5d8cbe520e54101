#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Turns over the hole that leads.
class HoleCrown : public Component {
public:
  void SetSize(float ratio);  // 0: the smallest hole's, 1: the biggest one's
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  float m_rotationSpeed = 60;  // degrees a second
  Ref<Transform> m_crownTransform;
};

}  // namespace game

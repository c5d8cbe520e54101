#pragma once
#include "engine/motion/Curve.h"
#include "samples/Hole.h"

namespace samples {

// Looks at a hole from the south and from above, and draws back as it grows.
class FollowCamera : public Component {
public:
  Ref<Hole> hole;
  Curve distance, height;              // by the hole's level
  float heightDamping = 6, ease = 30;  // shares and metres a second
  void OnStarted() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  void Place(float seconds);
  float m_distance = 0, m_height = 0;
};

}  // namespace samples

/*
 * Keeps the camera behind and above the hole, at a distance and height taken from its level. The
 * first placement passes a very long time, so that every limit is wide open and the camera starts
 * at its goal.
 */
#include "samples/FollowCamera.h"

#include "engine/render/Camera.h"

namespace samples {

static constexpr float Forever = 1000;

void FollowCamera::OnStarted() { Place(Forever); }
void FollowCamera::OnLateFrame() { Place(Time::delta); }

void FollowCamera::Place(float seconds) {
  const float level = float(hole->Level()), most = ease * seconds;
  // Moves by at most ease metres a second, so a new level draws the camera back gradually.
  m_distance += glm::clamp(distance.Evaluate(level) - m_distance, -most, most);
  m_height += glm::clamp(height.Evaluate(level) - m_height, -most, most);
  const Vec3 target = hole->transform->Position();
  const float y = glm::mix(transform->Position().y, target.y + m_height, std::min(heightDamping * seconds, 1.f));
  transform->SetPose({target.x, y, target.z - m_distance}, FromAngles({glm::degrees(std::atan2(y - target.y, m_distance)), 0, 0}));
  Get<Camera>()->near = std::max(1.f, y * 0.05f);
}

void FollowCamera::Describe(Fields& fields) { fields(NAMED(hole))(NAMED(distance))(NAMED(height))(NAMED(heightDamping))(NAMED(ease)); }

}  // namespace samples

#include "samples/FollowCamera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/Camera.h"
#include "engine/render/ShaderValues.h"

namespace samples {

static constexpr float Forever = 1000;

void FollowCamera::OnStarted() {
  ShaderValues::global.SetKeyword("_MS_USE_WORLD_BEND", true);
  ShaderValues::global.Set("_BendyWorldSize", 300.f);
  ShaderValues::global.Set("_BendyWorldHeight", 100.f);
  Place(Forever);
}
void FollowCamera::OnLateFrame() { Place(Time::delta); }

void FollowCamera::Place(float seconds) {
  const float level = float(hole->Level()), most = ease * seconds;
  m_distance += glm::clamp(distance.Evaluate(level) - m_distance, -most, most);
  m_height += glm::clamp(height.Evaluate(level) - m_height, -most, most);
  const Vec3 target = hole->transform->Position();
  const float y = glm::mix(transform->Position().y, target.y + m_height, std::min(heightDamping * seconds, 1.f));
  transform->SetPose({target.x, y, target.z - m_distance}, FromAngles({glm::degrees(std::atan2(y - target.y, m_distance)), 0, 0}));

  Camera& camera = *Get<Camera>();
  camera.near = std::max(1.f, y * 0.05f);
  // The world sinks towards the horizon, hence more of it comes into view than a straight look tells.
  ShaderValues::global.Set("_BendyWorldCameraOffset", Color{0, 0, 1, m_distance});
  camera.cullingMatrix =
      glm::perspective(glm::radians(camera.fieldOfView * 1.2f), camera.Aspect(), camera.near, camera.far) * camera.WorldToCamera();
}

void FollowCamera::Describe(Fields& fields) { fields(NAMED(hole))(NAMED(distance))(NAMED(height))(NAMED(heightDamping))(NAMED(ease)); }

}  // namespace samples

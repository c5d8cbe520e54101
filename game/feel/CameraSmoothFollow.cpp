/*
 * Keeps a camera behind and above its target. The setters store goals, and with instant also the
 * present values; after each late frame's placing, distance, height and field of view move a step
 * towards those goals. Place works out the pose and smooths the heading and the eye's height by
 * their own dampings.
 */
#include "game/feel/CameraSmoothFollow.h"

#include <cmath>

#include "engine/base/Time.h"

namespace game {

// At 0.02 s a frame the largest step is 0.6, so a distance going from 15 to 45 takes a second.
static constexpr float EaseSpeed = 30;  // metres and degrees a second

void CameraSmoothFollow::OnStarted() {
  // A goal of 0 counts as not set, so a setter called before the start keeps its value.
  if (!_targetDistance) _targetDistance = distance;
  if (!_targetHeight) _targetHeight = height;
  if (!_targetFov) _targetFov = fov;
  originalZoom = zoom;
}

void CameraSmoothFollow::SetAngle(float heading) {
  const Vec3 angles = ToAngles(transform->Rotation());
  transform->SetRotation(FromAngles({angles.x, heading, angles.z}));
}
float CameraSmoothFollow::GetAngle() const { return ToAngles(transform->Rotation()).y; }

void CameraSmoothFollow::SetHeight(float value, bool instant) {
  _targetHeight = value;
  if (instant) height = value;
  // Place smooths the eye's height once more, so an instant change must make it jump there.
  // Distance needs no such flag, as it isn't damped in Place.
  m_isPlaced &= !instant;
}
void CameraSmoothFollow::SetDistance(float value, bool instant) {
  _targetDistance = value;
  if (instant) distance = value;
}
void CameraSmoothFollow::SetFov(float value, bool instant) {
  _targetFov = value;
  if (instant) fov = value;
}

static float Towards(float from, float to, float most) { return from + glm::clamp(to - from, -most, most); }

void CameraSmoothFollow::OnLateFrame() {
  if (!target) return;
  if (shouldBounce) {
    bounceTimer += Time::delta;
    shouldBounce = bounceTimer < zoomBounceDuration;
    zoom = originalZoom * (shouldBounce ? zoomBounceEase.Evaluate(bounceTimer / zoomBounceDuration) : 1);
  }
  Place(Time::delta);
  const float most = EaseSpeed * Time::delta;
  distance = Towards(distance, _targetDistance, most);
  height = Towards(height, _targetHeight, most);
  fov = Towards(fov, _targetFov, most);
}

void CameraSmoothFollow::Place(float seconds) {
  const Vec3 at = target->Position();
  // The remainder picks the shorter way round: from 350 to 10 degrees the difference is -340,
  // which becomes 20.
  const float turn = std::remainder(ToAngles(target->Rotation()).y - GetAngle(), 360.f);
  const float heading = GetAngle() + turn * glm::clamp(rotationDamping * seconds, 0.f, 1.f);
  Vec3 eye = at - FromAngles({0, heading, 0}) * Vec3(0, 0, distance * zoom);
  // The first placing takes the full height; later ones close a part of the gap, 6 * 0.02 = 0.12
  // of it at default damping.
  const float share = std::exchange(m_isPlaced, true) ? glm::clamp(heightDamping * seconds, 0.f, 1.f) : 1;
  eye.y = glm::mix(transform->Position().y, at.y + height * zoom, share);
  transform->SetPose(eye, FromAngles({glm::degrees(std::atan2(eye.y - at.y, distance * zoom)), heading, 0}));
  const Ref<Camera> camera = Get<Camera>();
  camera->fieldOfView = fov;
  camera->near = std::max(1.f, (eye.y - at.y) * 0.05f);  // what is far needs a finer depth
}

void CameraSmoothFollow::Describe(Fields& fields) {
  fields(NAMED(target))(NAMED(distance))(NAMED(height))(NAMED(fov))(NAMED(rotationDamping))(NAMED(heightDamping))(NAMED(zoom));
  fields(NAMED(zoomBounceDuration))(NAMED(zoomBounceEase))(NAMED(shouldBounce));
}

}  // namespace game

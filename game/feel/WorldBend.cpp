/*
 * Supports a world that the shaders draw bent. Each late frame the camera's component publishes
 * its flat view direction with the follow distance and widens the culling volume, and each label
 * sinks with its distance from the point those values describe. A label does nothing until
 * Initialize has given it both references.
 */
#include "game/feel/WorldBend.h"

#include <algorithm>

#include "engine/render/ShaderValues.h"
#include "game/feel/CameraSmoothFollow.h"

namespace game {

void WorldBendCulling::OnLateFrame() {
  const Ref<Camera> camera = Get<Camera>();
  if (!camera) return;
  const Vec3 ahead = transform->Rotation() * Vec3(0, 0, 1);
  const Ref<CameraSmoothFollow> follow = Get<CameraSmoothFollow>();
  // Without a follow component the distance is 0, which puts the centre at the camera itself.
  CameraOffset = {ahead.x, 0, ahead.z, follow ? follow->Distance() : 0};
  ShaderValues::global.Set("_BendyWorldCameraOffset", Color{CameraOffset.x, CameraOffset.y, CameraOffset.z, CameraOffset.w});
  // Half the near plane's height: near 0.1 and 60 degrees give about 0.058, and with aspect 2 and
  // ExpandSides 0.2 a side of about 0.139.
  const float top = camera->near * std::tan(glm::radians(camera->fieldOfView) / 2), side = top * camera->Aspect() * (1 + ExpandSides);
  camera->cullingMatrix =
      glm::frustum(-side, side, -top * (1 + ExpandBottom), top * (1 + ExpandTop), camera->near, camera->far) * camera->WorldToCamera();
}

void WorldBendCulling::OnDisabled() {
  // Otherwise culling would go on with the last frame's matrix while the camera moves away from
  // it.
  if (const Ref<Camera> camera = Get<Camera>()) camera->cullingMatrix.reset();
}

void WorldBendOffsetHUD::Initialize(Ref<WorldBendCulling> worldCameraOffsetProvider, Ref<Transform> cameraTransform, float worldSize,
                                    float worldHeight) {
  m_worldCameraOffsetProvider = std::move(worldCameraOffsetProvider);
  m_cameraTransform = std::move(cameraTransform);
  m_worldSize = std::max(worldSize, 0.0001f);
  m_worldHeight = worldHeight;
}

void WorldBendOffsetHUD::OnLateFrame() {
  if (!m_cameraTransform || !m_worldCameraOffsetProvider) return;
  const Vec4 offset = m_worldCameraOffsetProvider->CameraOffset;
  const float length = glm::length(Vec3(offset));
  // The flattened direction is shorter than 1 when the camera tilts, so it is normalised first;
  // straight down it vanishes, and the camera's own position serves.
  const Vec3 center = m_cameraTransform->Position() + (length > 0.00001f ? Vec3(offset) / length * offset.w : Vec3(0));
  Vec3 place = transform->Position();
  const Vec2 away = Vec2(center.x - place.x, center.z - place.z) / m_worldSize;
  // Measured from the starting height, so drops don't add up over frames. With size 100 and height
  // 10, a label 50 away sinks by 0.25 * 10 = 2.5.
  place.y = m_initialWorldY - m_worldHeight * glm::dot(away, away);
  transform->SetPosition(place);
}

}  // namespace game

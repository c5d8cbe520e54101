/*
 * Turns an object towards a point: Billboard towards the main camera, LookAt towards its target,
 * both through Turn.
 */
#include "game/ui/Billboard.h"

#include "engine/base/Log.h"
#include "engine/render/Camera.h"

namespace game {

static void Turn(Transform& from, Vec3 to, Vec3 up) {
  const Vec3 way = to - from.Position();
  // Normalizing a zero vector gives NaN, so a point nearly at the object leaves its rotation
  // alone.
  if (glm::length(way) > 1e-4f) from.SetRotation(glm::quatLookAtLH(glm::normalize(way), up));
}

void Billboard::OnFrame() {
  if (const Ref<Camera> camera = Camera::Main()) Turn(*transform, camera->transform->Position(), {0, -1, 0});
}

void LookAt::OnFrame() {
  if (!target) return Log::Write(LogType::Error, "Target isn't set!");
  Turn(*transform, target->Position(), {0, 1, 0});
}

}  // namespace game

/*
 * Turns objects by the position of a camera, and puts the UI camera on the stack of the camera
 * beside it.
 */
#include "game/ui/CameraHelpers.h"

#include <algorithm>

#include "game/core/ServiceLocator.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace game {

void LookAtCamera::OnLateFrame() {
  // Kept once found; until there is a main camera, the search repeats on the next call.
  if (!_mainCameraTransform)
    if (const Ref<Camera> camera = Camera::Main()) _mainCameraTransform = camera->transform;
  if (!_mainCameraTransform) return;
  const Vec3 way = transform->Position() - _mainCameraTransform->Position();
  if (glm::length(way) < 1e-4f) return;
  // Looking almost straight up or down, the Y axis is parallel to the way and fixes no roll, so Z
  // serves as up.
  const bool isUpright = std::abs(glm::normalize(way).y) > 0.9999f;
  Vec3 angles = ToAngles(glm::quatLookAtLH(glm::normalize(way), isUpright ? Vec3(0, 0, 1) : Vec3(0, 1, 0)));
  const Vec3 cameras = ToAngles(_mainCameraTransform->Rotation());
  for (int i = 0; i < 3; ++i) {
    if (m_useCameraAxis & (1 << i)) angles[i] = cameras[i];
    // Comes second, so an axis in both masks ends at 0. Bit 1 << i is the axis i: Z = 4 is
    // angles[2].
    if (m_ignoredAxis & (1 << i)) angles[i] = 0;
  }
  transform->SetRotation(FromAngles(angles));
}

bool UICameraStacker::StackUICamera(Ref<Camera> uiCamera) {
  const Ref<Camera> own = Get<Camera>();
  if (!uiCamera || !own || !own->stack || std::ranges::count(*own->stack, uiCamera)) return false;
  own->stack->push_back(std::move(uiCamera));
  return true;
}

void UICameraStacker::OnStarted() {
  const Ptr<UIService> screens = ServiceLocator::FindGlobal<UIService>();
  if (screens && screens->UIRoot) StackUICamera(screens->UIRoot->UICamera());
}

}  // namespace game

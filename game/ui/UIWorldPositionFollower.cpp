#include "game/ui/UIWorldPositionFollower.h"

namespace game {

void UIWorldPositionFollower::Setup(Ref<Camera> worldCamera, Ref<RectTransform> uiFollower, Ref<Transform> worldTarget) {
  WorldCamera = std::move(worldCamera);
  UIFollower = std::move(uiFollower);
  WorldTarget = std::move(worldTarget);
  UpdatePosition();
}

void UIWorldPositionFollower::UpdatePosition(Vec2 additionalOffset) const {
  if (!UIFollower || !WorldTarget) return;
  const Ref<Camera> camera = WorldCamera ? WorldCamera : Camera::Main();
  const Vec2 onScreen = camera->WorldToScreen(WorldTarget->Position());
  const Vec2 place = UIFollower->Parent().As<RectTransform>()->FromScreen(onScreen) + Offset * additionalOffset;
  UIFollower->SetLocalPosition(Vec3(place, UIFollower->LocalPosition().z));
}

}  // namespace game

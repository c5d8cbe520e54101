/*
 * Places a rectangle over a world target, once in Setup and then whenever UpdatePosition is
 * called.
 */
#include "game/ui/UIWorldPositionFollower.h"

#include "game/core/UIExtensions.h"

namespace game {

void UIWorldPositionFollower::Setup(Ref<Camera> worldCamera, Ref<RectTransform> uiFollower, Ref<Transform> worldTarget) {
  WorldCamera = std::move(worldCamera);
  UIFollower = std::move(uiFollower);
  WorldTarget = std::move(worldTarget);
  UpdatePosition();
}

// Multiplied by component: Offset (10, 4) with (1, -1) gives (10, -4).
void UIWorldPositionFollower::UpdatePosition(Vec2 additionalOffset) const {
  if (UIFollower && WorldTarget) UIUtils::FollowWorldPosition(WorldTarget->Position(), WorldCamera, *UIFollower, Offset * additionalOffset);
}

}  // namespace game

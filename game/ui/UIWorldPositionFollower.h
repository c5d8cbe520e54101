#pragma once
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"

namespace game {
using namespace engine;

// Keeps a rectangle over a point of the world.
class UIWorldPositionFollower {
public:
  Ref<RectTransform> UIFollower;
  Ref<Transform> WorldTarget;
  Ref<Camera> WorldCamera;  // none: the main one
  Vec2 Offset{0};
  void Setup(Ref<Camera> worldCamera, Ref<RectTransform> uiFollower, Ref<Transform> worldTarget);
  void UpdatePosition(Vec2 additionalOffset = Vec2(1)) const;  // by which Offset is multiplied
};

}  // namespace game

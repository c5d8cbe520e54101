#pragma once
#include "engine/motion/Curve.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Keeps the camera beside it behind and above a target.
class CameraSmoothFollow : public Component {
public:
  Ref<Transform> target;
  float distance = 15, height = 25, fov = 55;    // at this moment
  float rotationDamping = 0, heightDamping = 6;  // shares a second
  float zoom = 1;
  float Distance() const { return distance; }
  void SetZoom(float z) { zoom = originalZoom = z; }
  void SetAngle(float heading);
  float GetAngle() const;
  void SetHeight(float, bool instant), SetDistance(float, bool instant), SetFov(float, bool instant);
  void OnStarted() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  void Place(float seconds);
  float _targetDistance = 0, _targetHeight = 0, _targetFov = 0;
  float zoomBounceDuration = 0.5f, originalZoom = 1, bounceTimer = 0;
  Curve zoomBounceEase;
  bool shouldBounce = false;
  bool m_isPlaced = false;  // it began, or was told to be somewhere else at once
};

}  // namespace game

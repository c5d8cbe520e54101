#pragma once
#include "game/core/Singleton.h"

namespace engine {
class Camera;
class GreyFilter;
class Tween;
}  // namespace engine

namespace game {

class CameraSmoothFollow;

// The match's camera: follows the player's hole, and draws back as it grows.
class CameraManager : public SingletonMBDestroyable<CameraManager> {
public:
  struct References {
    Ref<GreyFilter> grayscale;
    Ref<CameraSmoothFollow> smoothFollow;
    void Describe(Fields&);
  } references;
  Ref<Transform> Target() const { return _target; }
  Ref<Camera> MainCamera() const { return m_MainCamera; }
  void SetTarget(Ref<Transform>);
  void SetAngle(float degrees);  // the camera's heading
  float GetAngle() const;
  void SetDistance(float distance, float height, float fov, bool instant);
  void SetZoom(float);
  void ToggleGrayscale(bool on);
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  Ref<Transform> _target;
  Ptr<Tween> _grayscaleTween;
  Ref<Camera> m_MainCamera;
};

}  // namespace game

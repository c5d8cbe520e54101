#pragma once
#include "engine/render/Camera.h"

namespace game {
using namespace engine;

class CameraFOVFollow : public Component {  // one camera sees as wide as another
public:
  void OnLateFrame() override {
    if (m_targetCamera && m_cameraToFollow) m_targetCamera->fieldOfView = m_cameraToFollow->fieldOfView;
  }
  void Describe(Fields& f) override { f(NAMED(m_targetCamera))(NAMED(m_cameraToFollow)); }

private:
  Ref<Camera> m_targetCamera, m_cameraToFollow;
};

// Turns its object along the way from the camera to it.
class LookAtCamera : public Component {
public:
  enum Axis { None = 0, X = 1, Y = 2, Z = 4 };  // can be added up
  void SetCamera(Ref<Transform> currentCamera) { _mainCameraTransform = std::move(currentCamera); }
  void SetIgnoredAxis(int axis) { m_ignoredAxis = axis; }  // stay at 0
  void UseCameraAxis(int axis) { m_useCameraAxis = axis; }
  void OnLateFrame() override;
  void Describe(Fields& f) override { f(NAMED(m_ignoredAxis))(NAMED(m_useCameraAxis)); }

private:
  int m_ignoredAxis = None, m_useCameraAxis = None;
  Ref<Transform> _mainCameraTransform;  // none: the main camera's
};

// On a base camera: puts the screens over its picture.
class UICameraStacker : public Component {
public:
  bool StackUICamera(Ref<Camera> uiCamera);  // false: there is none, no stack, or it is in it
  void OnStarted() override;
};

}  // namespace game

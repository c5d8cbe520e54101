#pragma once
#include "engine/render/Camera.h"

namespace game {
using namespace engine;

// On the match's camera: tells the shaders round what the world bends, and lets what bends into view be drawn.
class WorldBendCulling : public Component {
public:
  float ExpandTop = 0.5f, ExpandBottom = 0, ExpandSides = 0.2f;  // shares of half the picture
  Vec4 CameraOffset{0};                                          // the way ahead, and how far the followed point lies
  void OnLateFrame() override;
  void OnDisabled() override;
};

// Keeps a hole's label on its hole.
class WorldBendOffsetHUD : public Component {
public:
  void Initialize(Ref<WorldBendCulling> worldCameraOffsetProvider, Ref<Transform> cameraTransform, float worldSize, float worldHeight);
  void OnStarted() override { m_initialWorldY = transform->Position().y; }
  void OnLateFrame() override;

private:
  Ref<WorldBendCulling> m_worldCameraOffsetProvider;
  Ref<Transform> m_cameraTransform;
  float m_worldSize = 1, m_worldHeight = 0, m_initialWorldY = 0;
};

}  // namespace game

#pragma once
#include <functional>

#include "engine/base/Routine.h"
#include "engine/motion/Curve.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Small movers that templates use without code.

class PingPongMovement : public Component {  // to and fro between two places
public:
  bool IsMoving = false;
  void ResumeMoving() { IsMoving = true; }
  void StopMoving() { IsMoving = false; }
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnFrame() override;
  Ref<Transform> m_Start, m_End, m_Mover;
  float m_Speed = 5, m_InitialInterpolation = 0;  // units a second
  bool m_SmoothStep = false;
  float m_Progress = 0;  // in lengths of the way
};

class ScaleAnimation : public Component {  // a scale that follows a curve
public:
  float duration = 1;  // 0 or less: until the curve's last key
  Curve curve;
  bool PlayOnAwake = true, Loop = false, ignoreX = false, ignoreY = false, ignoreZ = false, ignoreTimeScale = false;
  void Play(std::function<void()> onAnimationComplete = {});
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void Show(float value);
  Routine Run(std::function<void()> onComplete);
};

class ScreenEdgeCollider2D : public Component {  // walls around what a camera without perspective sees at the origin
public:
  std::string layer = "Default";
  void Describe(Fields& fields) override { fields(NAMED(layer)); }

private:
  void OnCreated() override;
};

class Preload : public Component {  // goes on to the project's second scene
  void OnStarted() override;
};

struct LayerHelper {
  static bool IsSceneObjectInLayerMask(const SceneObject& object, uint32_t mask) { return mask >> (object.layer & 31) & 1; }
};

struct AnimationCurveExtensions {
  static constexpr float DefaultTimeStep = 1 / 60.f;
  static float GetMax(const Curve&, float checkInterval = DefaultTimeStep);
};

}  // namespace game

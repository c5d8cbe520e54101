#pragma once
#include "engine/base/Wait.h"
#include "engine/motion/SplineFollower.h"
#include "engine/render/TrailRenderer.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// A movable's way: it can leave its path and come back to it.
class MovableSplineAdapter : public Component {
public:
  Ref<SplineFollower> SplineController() const { return _splineController; }
  void SetInitialPosition(float place) { _splineController->SetPlace(place); }
  void SetXOffset(float offset) { _splineController->SetOffset(offset); }
  void SetSpline(Ref<Spline>);
  void SetSpeed(float speed);  // negative: backwards
  void RemoveSpline() { _splineController->SetPath({}); }
  void RestoreSpline() { _splineController->SetPath(_cachedSpline); }
  void ResetMovablePosition() { transform->SetLocalRotation(glm::identity<Quat>()); }
  void OnCreated() override;

private:
  Ref<SplineFollower> _splineController;
  Ref<Spline> _cachedSpline;
};

// Keeps a trail from being drawn across the map when its movable is put elsewhere.
class MovablesTrailHandler : public Component {
public:
  static constexpr int TrailEnableDelayMs = 100;
  void ResetTrail();
  void Describe(Fields&) override;

private:
  Task<> EmitLater(Token);
  Ref<TrailRenderer> m_trailRenderer;
  CancelSource m_cts;
};

// Puts a movable that stands in the scene onto one of some paths.
class MovablePrespawn : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  bool m_randomXOffset = true, m_randomInitialPosition = true;
  float m_initialPosition = 0;
  std::vector<Ref<Spline>> splines;
};

}  // namespace game

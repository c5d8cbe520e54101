/*
 * Chooses the engine callback in which the trail is updated and holds its settings and points.
 * Each callback passes its own moment to UpdateIf, so only the one that matches updateType does
 * the work; with Manual, UpdateTrail has to be called from outside.
 */
#pragma once
#include <vector>

#include "engine/render/LineRenderer.h"

namespace game {
using namespace engine;

// Draws the way that its object has come with the line beside it, corners cut off.
class SmoothLineTrailController : public Component {
public:
  enum class UpdateType { EveryFrame, EveryFrameAfterUpdates, EveryPhysicsStep, Manual };
  float trailLifetime = 1, minPointDistance = 0.1f;
  bool emitting = true, ignoreTimeScale = false;
  UpdateType updateType = UpdateType::EveryFrame;
  // Each pass doubles the points: 3 points become 48 after 4 passes.
  int iterations = 1;
  void UpdateTrail();
  void Clear();
  void OnCreated() override { Get<LineRenderer>()->points.clear(); }
  void OnFrame() override { UpdateIf(UpdateType::EveryFrame); }
  void OnLateFrame() override { UpdateIf(UpdateType::EveryFrameAfterUpdates); }
  void OnPhysicsStep() override { UpdateIf(UpdateType::EveryPhysicsStep); }
  void Describe(Fields&) override;

private:
  struct Point {
    Vec3 place;
    float age = 0;
  };
  void UpdateIf(UpdateType now) {
    if (updateType == now) UpdateTrail();
  }
  void Follow(Vec3 place);
  void Age(float seconds);
  std::vector<Point> m_points;  // newest first
};

}  // namespace game

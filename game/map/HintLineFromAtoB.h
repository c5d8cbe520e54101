#pragma once
#include "engine/render/LineRenderer.h"

namespace game {
using namespace engine;

// A line on the ground from one thing to another.
class HintLineFromAtoB : public Component {
public:
  Ref<Transform> PointA, PointB;
  float Y_Position = 0.089f;
  void SetPointA(Ref<Transform> point) { PointA = std::move(point); }
  void SetPointB(Ref<Transform> point) { PointB = std::move(point); }
  void SetSize(float);
  void OnStarted() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  Ref<LineRenderer> _lineRenderer;
  float size = 30;
  Gradient color;
  Vec3 startPos{0}, targetPos{0};
};

}  // namespace game

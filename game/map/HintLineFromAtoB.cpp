/*
 * Keeps a line renderer stretched between two transforms, reading both afresh each late frame so
 * that the line follows them.
 */
#include "game/map/HintLineFromAtoB.h"

namespace game {

void HintLineFromAtoB::Describe(Fields& f) {
  f(NAMED(_lineRenderer))(NAMED(size))(NAMED(color))(NAMED(PointA))(NAMED(PointB))(NAMED(Y_Position));
}

void HintLineFromAtoB::OnStarted() {
  SetSize(size);
  // Without stops the renderer keeps its own colours.
  if (!color.stops.empty()) _lineRenderer->colors = color;
}

void HintLineFromAtoB::SetSize(float value) {
  size = value;
  transform->SetLocalScale(Vec3(size));
}

void HintLineFromAtoB::OnLateFrame() {
  if (!PointA || !PointB) return;
  startPos = PointA->Position();
  targetPos = PointB->Position();
  // One height for both ends keeps the line level.
  startPos.y = targetPos.y = Y_Position;
  _lineRenderer->points = {startPos, targetPos};
}

}  // namespace game

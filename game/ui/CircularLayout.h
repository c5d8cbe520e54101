#pragma once
#include "engine/ui/LayoutGroup.h"

namespace game {
using namespace engine;

// Places the active children on a circle or an arc.
class CircularLayout : public LayoutGroup {
public:
  enum class EOrigin { Top, Right, Bottom, Left };
  float Radius = 10;
  EOrigin Origin = EOrigin::Top;  // where the angle 0 is
  bool Clockwise = true;
  float MinAngle = 0, MaxAngle = 360;               // on a full circle the last child would stand on the first:
  bool SkipMinAngle = false, SkipMaxAngle = false;  //   these leave an end empty
  bool RotateItemsTangentially = false;
  float ItemRotationOffset = 0;
  float CorrectAngle(float angle) const;  // as it is drawn: 0 is right, against the clock
  void Measure(Axis) override {}
  void Arrange(Axis) override;
  void Describe(Fields&) override;

private:
  struct Place {
    int child;  // its id
    Vec2 position;
    float turn;
    bool operator==(const Place&) const = default;
  };
  std::vector<Place> m_places;  // the last answer
};

}  // namespace game

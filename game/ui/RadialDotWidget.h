#pragma once
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

// Dots on an arc: shows some of them and fills the first of these. What fills a dot is its first child.
class RadialDotWidget : public UIComponent {
public:
  void Initialize(int currentDots, int maxDots);  // filled and shown
  void ApplyLayout();
  void EnableInnerDots(bool enable, int fromDotIndex);  // by scale
  void FillChildren();                                  // takes the dots anew
  const std::vector<Ref<Transform>>& Targets() const { return m_targets; }
  void Describe(Fields&) override;

private:
  Ref<Transform> m_fromTarget;  // the dots are its children
  std::vector<Ref<Transform>> m_targets;
  int m_dots = 10, m_maxDots = 10;
  bool m_autoExpand = false;  // the shown dots take the whole arc
  float m_circleRadius = 247;
  float m_radialAmount = 0.26f;     // the share of a circle that all dots take
  float m_startAngleDegrees = -90;  // the middle of the arc, counter-clockwise from the right
  Vec3 m_positionOffset{0};
};

}  // namespace game

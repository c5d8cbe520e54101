#pragma once
#include "engine/ui/LayoutGroup.h"

namespace game {
using namespace engine;

// As many columns as fit, as wide as they can be; a last row that isn't full stands in the middle.
class FlexibleGridLayoutGroup : public LayoutGroup {
public:
  Vec2 cellMinSize{100}, cellMaxSize{1000}, spacing{0};
  int maxColumns = 0;  // below 1: no limit
  bool squareCells = false;
  void Measure(Axis) override;
  void Arrange(Axis) override;
  void Describe(Fields&) override;

private:
  float CellWidth(int columns) const;
  int m_columns = 1, m_rows = 1;
  Vec2 m_cellSize{1};
};

}  // namespace game

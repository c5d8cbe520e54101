/*
 * Lays children out in a grid whose columns follow from the width. The horizontal Measure settles
 * columns, rows and cell size, and the vertical one and Arrange reuse them, so horizontal has to
 * come first on each pass.
 */
#include "game/ui/FlexibleGridLayoutGroup.h"

#include <algorithm>

namespace game {

float FlexibleGridLayoutGroup::CellWidth(int columns) const {
  const float inner = std::max(Rectangle().Size().x - float(padding.left + padding.right), 0.0001f);
  return (inner - spacing.x * float(columns - 1)) / float(columns);
}

// There is one gap fewer than cells: 3 cells of 100 with spacing 10 take 3 * 110 - 10 = 320.
static float Length(int cells, float size, float spacing) { return cells > 0 ? float(cells) * (size + spacing) - spacing : 0; }

void FlexibleGridLayoutGroup::Measure(Axis on) {
  const int count = int(Children().size());
  if (on == Axis::Vertical) {
    const float height = float(padding.top + padding.bottom) + (count ? Length(m_rows, m_cellSize.y, spacing.y) : 0);
    needs[1] = {height, height, 0};
    return;
  }
  // Starts with the most columns allowed and drops one until the cells are wide enough. With 320
  // inside, spacing 10 and a minimum of 100, 4 columns give 72.5, 3 give 100 and stay.
  m_columns = maxColumns > 0 ? std::min(maxColumns, count) : count;
  while (m_columns > 1 && CellWidth(m_columns) < cellMinSize.x - 0.001f) --m_columns;
  // Without children the count is 0, and the divisions below need at least one column.
  m_columns = std::max(m_columns, 1);
  // Rounds up: 7 children in 3 columns make (7 + 2) / 3 = 3 rows.
  m_rows = std::max((count + m_columns - 1) / m_columns, 1);
  // The inner max keeps the bounds in order for clamp; a maximum below the minimum counts as the
  // minimum.
  m_cellSize.x = std::clamp(CellWidth(m_columns), cellMinSize.x, std::max(cellMinSize.x, cellMaxSize.x));
  m_cellSize.y = squareCells ? m_cellSize.x : std::min(cellMinSize.y, cellMaxSize.y);
  // One column is enough: a parent that goes by the needs would otherwise never get narrower.
  needs[0] = {float(padding.left + padding.right) + cellMinSize.x,
              float(padding.left + padding.right) + Length(m_columns, m_cellSize.x, spacing.x), 0};
}

void FlexibleGridLayoutGroup::Arrange(Axis on) {
  const std::vector<Ref<RectTransform>> children = Children();
  const int count = int(children.size());
  if (!count) return;
  if (on == Axis::Horizontal) Measure(on);  // the width is final only now
  const float row = Length(m_columns, m_cellSize.x, spacing.x);
  const float start = StartOffset(on, on == Axis::Horizontal ? row : Length(m_rows, m_cellSize.y, spacing.y));
  for (int i = 0; i < count; ++i) {
    // The last row may be short: of 7 children in 3 columns it holds 1, which starts at (320 -
    // 100) / 2 = 110 in a row of 320.
    const int line = i / m_columns, column = i % m_columns, inRow = std::min(m_columns, count - m_columns * line);
    const float x = (row - Length(inRow, m_cellSize.x, spacing.x)) / 2 + (m_cellSize.x + spacing.x) * float(column);
    const float y = (m_cellSize.y + spacing.y) * float(line);
    Place(*children[i], on, start + (on == Axis::Horizontal ? x : y), m_cellSize[int(on)]);
  }
}

void FlexibleGridLayoutGroup::Describe(Fields& fields) {
  fields(NAMED(cellMinSize))(NAMED(cellMaxSize))(NAMED(spacing))(NAMED(maxColumns))(NAMED(squareCells));
  LayoutGroup::Describe(fields);
}

}  // namespace game

/*
 * Fills one row with a hole's place, name and points, on a plate that marks the player's own.
 */
#include "samples/RankingRow.h"

#include "engine/base/Format.h"

namespace samples {

void RankingRow::Show(const Hole& hole, size_t index, bool isOwn) {
  // The key takes the index as it is, so the best hole asks for TXT_GAME_POSITION_0.
  m_place->Show("TXT_GAME_POSITION_" + std::to_string(index));
  m_name->text = hole.name;
  m_points->text = Format("{0:#,0}", hole.Points());
  Get<Image>()->sprite = isOwn ? m_ownPlate : m_plate;
}

void RankingRow::Describe(Fields& fields) { fields(NAMED(m_place))(NAMED(m_name))(NAMED(m_points))(NAMED(m_plate))(NAMED(m_ownPlate)); }

}  // namespace samples

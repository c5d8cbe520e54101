/*
 * Brings the match's time, the player's level and experience, and the ranking to the screen each
 * frame. It only reads from match and player, and remembers nothing but the level shown last.
 */
#include "samples/MatchDisplay.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"

namespace samples {

void MatchDisplay::OnFrame() {
  // Rounded up, so 59.2 seconds show as 1:00, and 0:00 comes only when time is out.
  const int seconds = int(std::ceil(m_match->SecondsLeft()));
  m_time->text = Format("{0}:{1:00}", seconds / 60, seconds % 60);
  m_timeLeft->SetValue(m_match->SecondsLeft() / m_match->seconds);
  // The exchange stores the new level and hands back the old one, so the text is set only on a
  // change.
  if (std::exchange(m_shownLevel, m_player->Level()) != m_player->Level()) m_level->Show("TXT_LEVEL_X", {Format("{0}", m_player->Level())});
  const int needed = m_player->NeededExperience();
  m_progress->SetValue(needed > 0 ? float(m_player->Experience()) / float(needed) : 1);
  m_experience->text = needed > 0 ? Format("{0}/{1}", m_player->Experience(), needed) : "";
  ShowRanking();
}

void MatchDisplay::ShowRanking() {
  const std::vector<Ref<Hole>> ranking = m_match->Ranking();
  const size_t own = std::find(ranking.begin(), ranking.end(), m_player) - ranking.begin();
  for (size_t i = 0; i < std::min(m_rows.size(), ranking.size()); ++i) {
    // With 4 rows, a player at index 6 takes the last row, while one at index 1 leaves it to index
    // 3.
    const size_t place = i + 1 == m_rows.size() ? std::max(i, own) : i;
    m_rows[i]->Show(*ranking[place], place, place == own);
  }
}

void MatchDisplay::Describe(Fields& fields) {
  fields(NAMED(m_match))(NAMED(m_player))(NAMED(m_time))(NAMED(m_timeLeft))(NAMED(m_level))(NAMED(m_progress))(NAMED(m_experience))(
      NAMED(m_rows));
}

}  // namespace samples

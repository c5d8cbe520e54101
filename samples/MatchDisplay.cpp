#include "samples/MatchDisplay.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"

namespace samples {

void MatchDisplay::OnStarted() { m_match->ended.Add(this, &MatchDisplay::OnEnded); }

void MatchDisplay::OnFrame() {
  const int seconds = int(std::ceil(m_match->SecondsLeft()));
  m_time->text = Format("{0}:{1:00}", seconds / 60, seconds % 60);
  m_timeLeft->SetValue(m_match->SecondsLeft() / m_match->seconds);
  if (std::exchange(m_shownLevel, m_player->Level()) != m_player->Level()) m_level->Show("TXT_LEVEL_X", {Format("{0}", m_player->Level())});
  const int needed = m_player->NeededExperience();
  m_progress->SetValue(needed > 0 ? float(m_player->Experience()) / float(needed) : 1);
  m_experience->text = needed > 0 ? Format("{0}/{1}", m_player->Experience(), needed) : "";
  const std::vector<Ref<Hole>> ranking = m_match->Ranking();
  for (size_t i = 0; i < std::min(m_names.size(), ranking.size()); ++i) {
    m_names[i]->text = ranking[i]->name;
    m_points[i]->text = Format("{0}", ranking[i]->Points());
  }
}

void MatchDisplay::OnEnded() {
  m_joystick->SetActive(false);
  const std::vector<Ref<Hole>> ranking = m_match->Ranking();
  const auto place = std::find(ranking.begin(), ranking.end(), m_player) - ranking.begin() + 1;
  m_place->Show("TXT_GAME_PLACE_OF", {Format("{0}", place), Format("{0}", ranking.size())});
  m_score->text = Format("{0}", m_player->Points());
  m_result->SetActive(true);
}

void MatchDisplay::Describe(Fields& fields) {
  fields(NAMED(m_match))(NAMED(m_player))(NAMED(m_time))(NAMED(m_timeLeft))(NAMED(m_level))(NAMED(m_progress))(NAMED(m_experience));
  fields(NAMED(m_names))(NAMED(m_points))(NAMED(m_joystick))(NAMED(m_result))(NAMED(m_place))(NAMED(m_score));
}

}  // namespace samples

/*
 * Shows one panel while the player is eaten and another when the match ends. Two events drive it:
 * his death opens the first, which OnFrame counts down and hides once he is back, and the match's
 * end fills and opens the second.
 */
#include "samples/MatchMoments.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/ui/Localization.h"
#include "game/ui/UIAnimator.h"

namespace samples {

void MatchMoments::OnStarted() {
  m_player->died.Add(this, &MatchMoments::OnDied);
  m_match->ended.Add(this, &MatchMoments::OnEnded);
}

void MatchMoments::OnFrame() {
  if (!m_eaten->IsVisible()) return;
  // Rounded up and kept at 1 or more, so 4.2 shows as 5 and a slightly late return never shows 0.
  m_countdown->text = Format("{0}", std::max(1, int(std::ceil(m_returnsAt - Time::now))));
  if (!m_player->IsDead()) m_eaten->Hide();
}

void MatchMoments::OnDied(const Hole& eater) {
  // The same delay that Match::Return waits, so countdown and return agree.
  m_returnsAt = Time::now + m_match->secondsAway;
  m_eater->Show("TXT_GAME_EATEN_BY", {eater.name});
  m_eaten->Show();
}

void MatchMoments::OnEnded() {
  m_joystick->SetActive(false);
  // The player may be eaten just when time runs out, and the result must not share the screen.
  m_eaten->Hide();
  const std::vector<Ref<Hole>> ranking = m_match->Ranking();
  const size_t place = std::find(ranking.begin(), ranking.end(), m_player) - ranking.begin();
  m_title->Show(place == 0 ? "TXT_GAME_OVER_VICTORY" : "TXT_GAME_OVER_TIME_OUT");
  // The place counts from 0: without a phrase for 2 the text is "3".
  const Phrase* position = Localization::Find("TXT_GAME_POSITION_" + std::to_string(place));
  m_place->Show("TXT_GAME_PLACE_OF", {position ? position->text : Format("{0}", place + 1), Format("{0}", ranking.size())});
  if (place < m_medals.size()) m_medal->sprite = m_medals[place];
  m_points->text = Format("{0:#,0}", m_player->Points());
  m_confetti->SetActive(place == 0);
  m_result->Show();
}

void MatchMoments::Describe(Fields& fields) {
  fields(NAMED(m_match))(NAMED(m_player))(NAMED(m_joystick))(NAMED(m_eaten))(NAMED(m_result))(NAMED(m_eater))(NAMED(m_countdown));
  fields(NAMED(m_title))(NAMED(m_place))(NAMED(m_points))(NAMED(m_medal))(NAMED(m_medals))(NAMED(m_confetti));
}

}  // namespace samples

/*
 * Fills and opens the result panel when a match ends, and offers the ways to the next match or
 * home. The finish signal starts it, and ShowResult takes everything it shows from the player's
 * hole and the session, writing the texts before the panel appears.
 */
#include "game/hud/MatchHud.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/ui/Localization.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/Hole.h"
#include "game/match/BaseGameManager.h"
#include "game/ui/UIAnimator.h"

namespace game {

void MatchHud::OnStarted() {
  ServiceLocator::Global()->Get<SignalService>()->ObserveSignal<GameFinishedSignal>(this, &MatchHud::OnGameFinished);
}

void MatchHud::OnGameFinished(const GameFinishedSignal& signal) {
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  // An undefined result, or a match without a player's hole, opens no panel.
  if (signal.Result != EndGameResult::Undefined && match && match->CurrentHole()) ShowResult(signal.Result, *match->CurrentHole());
}

void MatchHud::ShowResult(EndGameResult result, const Hole& player) {
  // Position counts from 1 and place from 0; the max keeps a position of 0 from wrapping round to
  // a huge unsigned number.
  const size_t place = size_t(std::max(0, player.Position - 1)), count = BaseGameManager::Instance()->Session().CurrentHoles.size();
  // First place wins only against others. Alone, the player is always first, so only Success
  // counts.
  const bool isWon = result == EndGameResult::Success || (count > 1 && place == 0);
  m_title->Show(isWon ? "TXT_GAME_OVER_VICTORY" : result == EndGameResult::Eaten ? "TXT_GAME_OVER_EATEN" : "TXT_GAME_OVER_TIME_OUT");
  const Phrase* position = Localization::Find("TXT_GAME_POSITION_" + std::to_string(place));
  // Against others the place is shown, as a plain number if its phrase is missing; alone, the
  // level reached is shown.
  if (count > 1)
    m_place->Show("TXT_GAME_PLACE_OF", {position ? position->text : Format("{0}", place + 1), Format("{0}", count)});
  else
    m_place->Show("TXT_LEVEL_X", {Format("{0}", player.Level)});
  // Places beyond the list leave the medal's sprite as it was.
  if (count > 1 && place < m_medals.size()) m_medal->sprite = m_medals[place];
  m_points->text = Format("{0:#,0}", player.Points);
  m_confetti->SetActive(isWon);
  m_result->Show();
}

void MatchHud::PlayNext() { ServiceLocator::Global()->Get<SimpleApplicationStateService>()->TryStartGame(); }

void MatchHud::GoHome() {
  if (const Ref<BaseGameManager> match = BaseGameManager::Instance()) match->GoHome();
}

void MatchHud::Describe(Fields& fields) {
  fields(NAMED(m_confetti))(NAMED(m_title))(NAMED(m_place))(NAMED(m_points));
  fields(NAMED(m_result))(NAMED(m_medal))(NAMED(m_medals));
  fields.Operation<&MatchHud::PlayNext>("PlayNext").Operation<&MatchHud::GoHome>("GoHome");
}

}  // namespace game

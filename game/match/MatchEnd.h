#pragma once
#include <utility>

#include "game/core/GameMode.h"

namespace game {

class BaseGameManager;

// How every kind of match ends. What it brings is booked by MatchBooking; special modes pay for the player's place, too.
class MatchEnd {
public:
  explicit MatchEnd(BaseGameManager& match) : m_match(match) {}
  void Run(EndGameResult);
  void PayRank(int rank);  // from 0; the first one alone counts
  void PayFinds();         // the coins and gems that the player has found, each once; whoever loses forfeits them

private:
  std::pair<int, int> TakeFinds();  // coins and gems since the last time
  BaseGameManager& m_match;
  int m_coinsTaken = 0, m_gemsTaken = 0;
  bool m_isRankPaid = false;
};

}  // namespace game

#pragma once
#include "game/core/GameMode.h"

namespace game {

class BaseGameManager;

// How every kind of match ends. What it brings is booked by MatchBooking; special modes pay for the player's place, too.
class MatchEnd {
public:
  explicit MatchEnd(BaseGameManager& match) : m_match(match) {}
  void Run(EndGameResult);
  void PayRank(int rank);  // from 0
  void PayFinds();         // the coins and gems that the player has found since the last time

private:
  BaseGameManager& m_match;
  int m_coinsPaid = 0, m_gemsPaid = 0;
};

}  // namespace game

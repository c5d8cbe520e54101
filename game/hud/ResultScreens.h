#pragma once
#include "game/core/GameMode.h"

namespace game {

class GameSessionService;

// Which screen closes a match, and where each leads.
struct ResultScreens {
  static void OpenAfterLevel(EndGameResult);
  static void OpenAfterSpecialMatch(EndGameResult, const GameSessionService&);
};

}  // namespace game

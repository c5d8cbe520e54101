#include "game/match/Match.h"

#include "game/match/GameModeManager.h"
#include "game/match/GameSessionService.h"

namespace game {

void RegisterMatch() {
  Register<GameModeParameters>("GameModeParameters");
  Register<GameModeManager>("GameModeManager");
  Register<GameSessionService>("GameSessionService");
}

}  // namespace game

#include "game/match/Match.h"

#include "game/match/GameConfigsService.h"
#include "game/match/GameModeManager.h"
#include "game/match/GameSessionService.h"

namespace game {

void RegisterMatch() {
  Register<GameModeParameters>("GameModeParameters");
  Register<GameModeManager>("GameModeManager");
  Register<GameConfigsService>("GameConfigsService");
  Register<GameSessionService>("GameSessionService");
}

}  // namespace game

/*
 * Adds the list of game states to SimpleStateServiceBase and makes Exited the starting point.
 */
#pragma once
#include "game/system/SimpleStateServiceBase.h"

namespace game {

enum class GameState { Init, Tutorial, Play, Pause, BuyMoreBoosters, HalfTime, GameEnd, ContinueOffer, Exited, KeepGoing };

class SimpleGameStateService : public SimpleStateServiceBase<GameState> {
public:
  // Assigned directly, so no event is raised; otherwise the state would begin as Init, the enum's
  // zero value.
  SimpleGameStateService() { CurrentState = GameState::Exited; }
};

}  // namespace game

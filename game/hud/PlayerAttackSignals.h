#pragma once
#include "game/player/PlayerProfile.h"

namespace game {

struct PlayerAttackHUDShownSignal {
  game::PlayerProfile PlayerProfile;
};

}  // namespace game

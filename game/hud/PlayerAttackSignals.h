#pragma once
#include "game/app/PlayerProfile.h"

namespace game {

struct PlayerAttackHUDShownSignal {
  game::PlayerProfile PlayerProfile;
};

}  // namespace game

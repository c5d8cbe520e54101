/*
 * Pairs one power-up with an optional value replacing its own.
 */
#pragma once
#include "game/economy/BoosterType.h"

namespace game {

struct WinStreakPowerUpData {
  game::PowerUpType PowerUpType = game::PowerUpType::None;
  float ValueOverride = -1;  // -1: none
};

}  // namespace game

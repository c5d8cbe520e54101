/*
 * Tells the bag screen which step's gift it has to open.
 */
#pragma once
#include "game/ui/IUIScreen.h"

namespace game {

struct WinStreakBonusBagScreenParams : IUIScreenParams {
  int StepIndex = 0;
};

}  // namespace game

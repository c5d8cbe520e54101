#pragma once
#include "game/system/SimpleStateServiceBase.h"

namespace game {

enum class ApplicationState { Preload, Loading, Home, Game };

using ApplicationStateService = SimpleStateServiceBase<ApplicationState>;  // tells whether the player is at home or in a match

}  // namespace game

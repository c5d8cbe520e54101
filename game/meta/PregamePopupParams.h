#pragma once
#include <functional>

#include "game/ui/IUIScreen.h"

namespace game {

struct PregamePopupParams : IUIScreenParams {  // of every kind of that popup
  std::function<void()> OnContinueAction;      // the player wants to play; may be none
};

enum class PregameBoosterState { Locked, Plus, Selected, Unselected, Free };  // of a slot; Plus: there is none left, tap to buy

}  // namespace game

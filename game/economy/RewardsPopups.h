#pragma once
#include "engine/base/Task.h"
#include "engine/scene/Type.h"
#include "game/economy/RewardsClaim.h"

namespace game {

class RewardsPopup_Sequential;
class RewardsPopup_Chest;
struct RewardsPopup_Gift;

struct RewardsPopups {
  // Grants them, and shows them until the popup is closed.
  template <class TPopup> static Task<> Show(RewardsClaim claim) { return Show(TypeOf<TPopup>(), std::move(claim)); }
  static Task<> Show(const Type& popup, RewardsClaim);
  static Task<> Show(RewardsClaim);  // one that is granted already
};

}  // namespace game

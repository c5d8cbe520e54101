#pragma once
#include <functional>

#include "game/economy/Reward.h"
#include "game/ui/IUIScreen.h"

namespace game {

struct MissingRefillableCurrencyPopupParams : IUIScreenParams {
  Ptr<IReward> RefillCost;  // none: not for sale
  bool HasRVCost = false;
  Ptr<IReward> RefillReward;
  std::function<void(bool)> PurchaseResult;  // may be none
};

}  // namespace game

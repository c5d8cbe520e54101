#pragma once
#include "game/economy/RewardsClaim.h"
#include "game/system/RemoteConfig.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

struct Map4xCompensationConfig : RemoteConfig {
  int SkipItsRewardAmount = 25;
  void Describe(Fields&) override;
};

// Who still has progress in the map that is no more gets tickets for it, once.
struct Map4XCompensatePopupTriggerStrategy : IConditionalTriggerStrategy {
  static constexpr const char* SaveKey = "Map4XSaveFile";
  static bool IsRewardClaimed();
  static RewardsClaim CreateClaim();
  std::string TriggerId() const override { return "Map4XCompensatePopupTriggerStrategy"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override;
  bool IsPrize() const override { return true; }
  Task<> ExecuteAndAwaitAsync(Token) override;
};

}  // namespace game

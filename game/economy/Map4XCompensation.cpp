/*
 * Offers a one-time gift of tickets to players who still have a save of the old map. ShouldTrigger
 * looks for that save, CreateClaim builds the reward, and the claim's callbacks record that it was
 * granted.
 */
#include "game/economy/Map4XCompensation.h"

#include "engine/device/Preferences.h"
#include "engine/scene/PerRun.h"
#include "game/core/PersistentValue.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopups.h"
#include "game/system/ABTestLoader.h"

namespace game {

struct Claimed {
  // The greatest value wins a conflict, so a claimed state beats an unclaimed one and the gift is
  // not offered again.
  PersistentValue<bool> value{"pv_4x_compensation_reward_claimed", ConflictResolution::Greatest};
};
static PerRun<Claimed> s_rewardClaimed;

bool Map4XCompensatePopupTriggerStrategy::IsRewardClaimed() { return s_rewardClaimed->value; }
bool Map4XCompensatePopupTriggerStrategy::ShouldTrigger() const { return Preferences::Has(SaveKey) && !IsRewardClaimed(); }

RewardsClaim Map4XCompensatePopupTriggerStrategy::CreateClaim() {
  const int tickets = ABTestLoader::GetRemoteConfig<Map4xCompensationConfig>()->SkipItsRewardAmount;
  RewardsClaim claim{{Make<RewardCurrency>(ResourceType::SkipIts, tickets, "")}};
  claim.InventoryTransactionPlacement = InventoryTransactionPlacement::map_4x_compensation;
  claim.TitleKey = "TXT_REWARDS_TITLE";
  claim.IsStillDue = [] { return !IsRewardClaimed(); };
  claim.OnGranted = [] {
    // Either step alone makes ShouldTrigger false; the flag also tells claims that were already
    // created that they are no longer due.
    s_rewardClaimed->value.SetValue(true);
    Preferences::Delete(SaveKey);
  };
  return claim;
}

Task<> Map4XCompensatePopupTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  co_await Quietly(Attach(RewardsPopups::Show<RewardsPopup_Gift>(CreateClaim()), std::move(token)));
}

void Map4xCompensationConfig::Describe(Fields& f) { f(NAMED(SkipItsRewardAmount)); }

}  // namespace game

#include "game/economy/RewardsClaim.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTransaction.h"
#include "game/economy/Reward.h"
#include "game/economy/StoreReward.h"

namespace game {

int ExtraAmount(int amount, float multiplier) { return ToInt(std::nearbyint((multiplier - 1) * float(amount))); }

void RewardsClaim::Grant(InventoryService& inventory) const {
  if (IsStillDue && !IsStillDue()) return;
  const Preferences::Together atOnce;
  std::vector<Ptr<IReward>> rewards;
  std::vector<Ptr<IStoreReward>> grants;  // of each
  for (const Ptr<IReward>& reward : RewardsToGive) {
    const Ptr<IStoreReward> grant = reward->CreateStoreReward();
    if (!grant) {
      LogChannels::Inventory.LogError("Unsupported reward type " + Classes::nameOf(*reward.Base()));
      continue;
    }
    rewards.push_back(reward);
    grants.push_back(grant);
  }

  game::InventoryTransactionPlacement placement = InventoryTransactionPlacement;
  std::string subPlacement = InventorySubPlacement, placementId = InventoryPlacementId;
  std::optional<ResourceData> payment;
  const auto& info = RewardsTransactionInfo;
  const bool isMultiplied = info && info->RewardsMultiplier > 1;
  if (info && !isMultiplied) {
    const auto* video = std::get_if<RewardsTransactionMetadataRV>(&info->Metadata);
    const auto* paid = std::get_if<RewardsTransactionMetadataResourcePayment>(&info->Metadata);
    if (video && info->UserAction == UserAction::RV) {
      placement = InventoryTransactionPlacement::RV;
      subPlacement = video->TrackingId;
      placementId = video->ImpressionId;
      payment = video->PaymentResource;
    } else if (paid && info->UserAction != UserAction::RV) {
      payment = paid->PaymentResource;
    }
  }

  Ptr<InventoryTransaction> transaction;
  std::string mainTransactionId;
  if (payment || isMultiplied || InventoryTransactionUtils::ContainsRewardsToStartInventoryTransaction(grants)) {
    transaction = inventory.StartTransaction(placement, subPlacement, placementId);
    mainTransactionId = transaction->TrackingData.TransactionId;
  }
  if (payment) transaction->RemoveResource(*payment);
  // Whoever claims shows what: no banner says it again.
  for (size_t i = 0; i < rewards.size(); ++i) Guard("a reward", [&] { grants[i]->ClaimReward(transaction, rewards[i]->Source); });
  if (transaction) transaction->FinishTransaction();

  if (isMultiplied) {
    const Ptr<InventoryTransaction> extra =
        InventoryTransactionUtils::StartTransactionMultiplyingPreviousReward(inventory, *info, {mainTransactionId});
    for (const Ptr<IReward>& reward : rewards) {
      const int amount = ExtraAmount(reward->Amount(), info->RewardsMultiplier);
      if (amount < 1 || reward.As<RewardSkin>()) continue;
      Guard("a multiplied reward", [&] { reward->Clone(amount)->CreateStoreReward()->ClaimReward(extra, reward->Source, 1, true); });
    }
    extra->FinishTransaction();
  }
  if (OnGranted) OnGranted();
}

bool RewardsClaim::GrantUnseen(InventoryService& inventory) {
  if (IsStillDue && !IsStillDue()) return false;
  std::vector<Ptr<IReward>> shown;
  std::vector<ResourceData> gains;
  for (const Ptr<IReward>& reward : RewardsToGive) {
    const int extra = RewardsTransactionInfo ? std::max(ExtraAmount(reward->Amount(), RewardsTransactionInfo->RewardsMultiplier), 0) : 0;
    shown.push_back(reward->Clone(AddInRange(reward->Amount(), extra)));
    if (const auto currency = shown.back().As<RewardCurrency>()) gains.push_back(currency->m_resourceData);
  }
  Unseen = std::make_shared<UnseenGains>(&inventory, std::move(gains));
  Grant(inventory);
  RewardsToGive = std::move(shown);
  return true;
}

}  // namespace game

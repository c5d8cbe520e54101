#include "game/economy/RewardsClaim.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"

namespace game {

int ExtraAmount(int amount, float multiplier) { return ToInt(std::nearbyint((multiplier - 1) * float(amount))); }

void RewardsClaim::Grant(InventoryService& inventory) const {
  if (IsStillDue && !IsStillDue()) return;
  const Preferences::Together atOnce;
  struct Grantable {
    Ptr<IReward> reward;
    Ptr<IStoreReward> store;
  };
  std::vector<Grantable> rewards;
  for (const Ptr<IReward>& reward : RewardsToGive) {
    if (Ptr<IStoreReward> store = reward->CreateStoreReward())
      rewards.push_back({reward, store});
    else
      LogChannels::Inventory.LogError("Unsupported reward type " + Classes::nameOf(*reward.Base()));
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

  const Ptr<InventoryTransaction> transaction = inventory.StartTransaction(placement, subPlacement, placementId);
  const std::string mainTransactionId = transaction->TrackingData.TransactionId;
  if (payment) transaction->RemoveResource(*payment);
  for (const Grantable& one : rewards) Guard("a reward", [&] { one.store->ClaimReward(transaction, one.reward->Source, 1, true); });
  transaction->FinishTransaction();

  if (isMultiplied) {
    const Ptr<InventoryTransaction> extra =
        InventoryTransactionUtils::StartTransactionMultiplyingPreviousReward(inventory, *info, {mainTransactionId});
    for (const Grantable& one : rewards) {
      const int amount = ExtraAmount(one.reward->Amount(), info->RewardsMultiplier);
      if (amount < 1 || one.reward.As<RewardSkin>()) continue;
      Guard("a multiplied reward",
            [&] { one.reward->Clone(amount)->CreateStoreReward()->ClaimReward(extra, one.reward->Source, 1, true); });
    }
    extra->FinishTransaction();
  }
  if (OnGranted) OnGranted();
}

}  // namespace game

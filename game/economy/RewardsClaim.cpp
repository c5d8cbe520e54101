/*
 * Grants rewards through inventory transactions and keeps a list, in the preferences, of those
 * that no popup has shown yet. GrantUnseen writes the entry, grants the rewards and holds back
 * their currencies; MarkSeen releases these and removes the entry, and ReadUnseen makes claims of
 * the entries that are left. An entry is found by comparing its whole JSON, so a claim's popup,
 * title and rewards must not change between Keep and MarkSeen.
 */
#include "game/economy/RewardsClaim.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTransaction.h"
#include "game/economy/Reward.h"
#include "game/economy/StoreReward.h"

namespace game {

// 5 at 1.5 gives 2.5 and so 2; 7 at 1.5 gives 3.5 and so 4. A multiplier below 1 gives a negative
// number, which the callers here have to catch.
int ExtraAmount(int amount, float multiplier) { return ToInt(std::nearbyint((multiplier - 1) * float(amount))); }

void RewardsClaim::Grant(InventoryService& inventory) const {
  if (IsStillDue && !IsStillDue()) return;
  std::vector<Ptr<IReward>> rewards;
  std::vector<Ptr<IStoreReward>> grants;  // of each
  // A reward without a grant is left out of both lists, so that one index fits both.
  for (const Ptr<IReward>& reward : RewardsToGive) {
    const Ptr<IStoreReward> grant = reward->CreateStoreReward();
    if (!grant) {
      LogChannels::Inventory.LogError("Unsupported reward type " + Classes::nameOf(*reward.Base()));
      continue;
    }
    rewards.push_back(reward);
    grants.push_back(grant);
  }

  // The member has the same name as its type, so the type needs game:: here.
  game::InventoryTransactionPlacement placement = InventoryTransactionPlacement;
  std::string subPlacement = InventorySubPlacement, placementId = InventoryPlacementId;
  std::optional<ResourceData> payment;
  const auto& info = RewardsTransactionInfo;
  // A multiplied claim skips the placement and payment below; its info goes to the extra
  // transaction instead.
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
  // Without one of these reasons the transaction stays null and is passed on as null. A payment is
  // a reason, so RemoveResource below has a transaction to work on.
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
    // The plain amounts are given by now, and only the rest is added: at a multiplier of 3, 20
    // coins bring 40 more. A skin brings nothing more.
    for (const Ptr<IReward>& reward : rewards) {
      const int amount = ExtraAmount(reward->Amount(), info->RewardsMultiplier);
      if (amount < 1 || reward.As<RewardSkin>()) continue;
      Guard("a multiplied reward", [&] { reward->Clone(amount)->CreateStoreReward()->ClaimReward(extra, reward->Source, 1, true); });
    }
    extra->FinishTransaction();
  }
  if (OnGranted) OnGranted();
}

// ---- Granted, but not seen

static constexpr const char* UnseenKey = "unseen_rewards";  // a list, for the next run

static Json ReadList() {
  const std::string text = Preferences::GetText(UnseenKey);
  // Parsing without exceptions turns broken text into a value that is no array, so it ends like
  // valid JSON of the wrong kind.
  Json list = text.empty() ? Json::array() : Json::parse(text, nullptr, false);
  if (list.is_array()) return list;
  Preferences::KeepDamaged(UnseenKey);
  LogChannels::Inventory.LogError("The list of rewards that nobody has seen is damaged");
  return Json::array();
}

static void Store(const Json& list) {
  if (list.empty())
    Preferences::Delete(UnseenKey);
  else
    Preferences::Set(UnseenKey, JsonText(list));
}

Json RewardsClaim::Kept() const {
  return {{"popup", Popup->name}, {"title", TitleKey}, {"rewards", RewardsListParser::RewardsToJson(RewardsToGive)}};
}

void RewardsClaim::HoldBack(InventoryService& inventory) {
  std::vector<ResourceData> gains;
  for (const Ptr<IReward>& reward : RewardsToGive)
    if (const auto currency = reward.As<RewardCurrency>()) gains.push_back(currency->m_resourceData);
  Unseen = std::make_shared<UnseenGains>(&inventory, std::move(gains));
}

void RewardsClaim::Keep(const Type& popup) {
  // Set even if there is nothing to store, because RewardsPopups::Show reads it from the claim.
  Popup = &popup;
  if (RewardsToGive.empty()) return;
  Json list = ReadList();
  list.push_back(Kept());
  Store(list);
}

bool RewardsClaim::GrantUnseen(InventoryService& inventory, const Type& popup) {
  if (IsStillDue && !IsStillDue()) return false;
  // The copy gets the final amounts, while this claim keeps the plain ones for Grant, which
  // multiplies by itself: 50 at 2 is shown as 100 and granted as 50 and 50.
  RewardsClaim shown = *this;
  for (Ptr<IReward>& reward : shown.RewardsToGive) {
    const int extra = RewardsTransactionInfo ? std::max(ExtraAmount(reward->Amount(), RewardsTransactionInfo->RewardsMultiplier), 0) : 0;
    reward = reward->Clone(AddInRange(reward->Amount(), extra));
  }
  shown.Keep(popup);  // first: what can't be written would be granted again
  Grant(inventory);
  shown.HoldBack(inventory);
  *this = std::move(shown);
  return true;
}

void RewardsClaim::MarkSeen() const {
  // Comes before the search, so the gains are released even if no entry is found. Of two equal
  // entries, one call removes one.
  if (Unseen) Unseen->Show();
  Json list = ReadList();
  const auto found = std::find(list.begin(), list.end(), Kept());
  if (found == list.end()) return;
  list.erase(found);
  Store(list);
}

std::vector<RewardsClaim> RewardsClaim::ReadUnseen(InventoryService& inventory) {
  std::vector<RewardsClaim> claims;
  // Entries with an unknown popup or without rewards are dropped from the stored list. The others
  // are written anew by Kept, in the form that MarkSeen will compare with.
  Json readable = Json::array();
  for (const Json& kept : ReadList()) {
    Guard("rewards that nobody has seen", [&] {
      RewardsClaim claim{RewardsListParser::WonRewardsFromJson(kept.at("rewards").get<std::string>(), "")};
      claim.TitleKey = kept.at("title");
      claim.Popup = FindType(kept.at("popup").get<std::string>());
      if (!claim.Popup || claim.RewardsToGive.empty()) return;
      claim.HoldBack(inventory);
      readable.push_back(claim.Kept());
      claims.push_back(std::move(claim));
    });
  }
  Store(readable);
  return claims;
}

}  // namespace game

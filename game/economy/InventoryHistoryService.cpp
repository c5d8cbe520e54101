/*
 * Collects balance changes under placements that were registered beforehand, and opens the
 * transaction that multiplies an earlier reward. InventoryService raises InventoryChanged for each
 * booked change, and OnInventoryChanged appends it to whichever lists are registered for its
 * placement, sub placement and placement id. A change without a registered list is dropped, so
 * registering has to come before the booking. The transaction ids live in a separate map, one per
 * placement, and do not affect which changes are kept.
 */
#include "game/economy/InventoryHistoryService.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/TextExtensions.h"
#include "game/economy/InventoryService.h"
#include "game/economy/RewardsTransactionInfo.h"
#include "game/economy/StoreReward.h"

namespace game {

InventoryHistoryService::InventoryHistoryService(Ptr<InventoryService> inventory) : m_inventoryService(std::move(inventory)) {
  m_inventoryService->InventoryChanged.Add(this, &InventoryHistoryService::OnInventoryChanged);
}

// The listener is taken off first, so no change can arrive once the lists are being cleared.
void InventoryHistoryService::Dispose() {
  m_inventoryService->InventoryChanged.Remove(this, &InventoryHistoryService::OnInventoryChanged);
  UnregisterAllTransactionIds();
  UnregisterAllItemTransactions(true, true, true);
}

// One change can land in up to three lists, one per registry. The change is what the balance
// really did: removing 8 from a balance of 5 is kept as -5.
void InventoryHistoryService::OnInventoryChanged(ResourceType type, int, int change, const InventoryTransactionTrackingData& data) {
  auto keep = [&](auto& registry, const auto& key) {
    // Find does not open a list, so a key that nobody registered collects nothing.
    if (Changes* changes = registry.Find(key)) changes->push_back({type, change});
  };
  keep(m_byPlacement, data.PlacementType);
  // An empty sub placement or placement id means the transaction named none, so those registries
  // are passed over.
  if (!data.SubPlacementType.empty()) keep(m_bySubPlacement, data.SubPlacementType);
  if (!data.PlacementId.empty()) keep(m_byPlacementId, data.PlacementId);
}

// A second id for the same placement is refused with an error. Unregister the placement first to
// put another one in.
void InventoryHistoryService::RegisterTransactionIdPlacementType(Placement placement, const std::string& id) {
  if (m_ids.Add(placement, id)) return;
  LogChannels::Inventory.LogError(
      Format("[InventoryHistoryService] Trying to register a transaction id ={0} for a placement type that "
             "already had one registered [placement={1}]",
             id, placement));
}

std::string InventoryHistoryService::GetTransactionIdPlacementType(Placement placement) const {
  if (const std::string* id = m_ids.Find(placement)) return *id;
  LogChannels::Inventory.LogWarning(Format("[InventoryHistoryService] No transaction Id registered for placement={0}", placement));
  return "";
}

// Drops the changes of the given types, or all of them when onlyTypes is empty. With Coins 10 and
// Gems 2 kept, onlyTypes {Coins} leaves Gems 2 and the list goes on collecting.
template <class K> static void Unregister(OrderedMap<K, InventoryHistoryService::Changes>& registry, const K& key,
                                          const std::vector<ResourceType>& onlyTypes) {
  InventoryHistoryService::Changes* changes = registry.Find(key);
  if (!changes) return;
  std::erase_if(*changes, [&](const ResourceData& change) {
    return onlyTypes.empty() || std::find(onlyTypes.begin(), onlyTypes.end(), change.resourceType) != onlyTypes.end();
  });
  // An emptied list ends the registration as well, so later changes under this key are dropped
  // until it is registered again. Pointers handed out to the list are no longer valid then.
  if (changes->empty()) registry.Remove(key);
}

void InventoryHistoryService::UnregisterItemTransactionPlacementType(Placement placement, const std::vector<ResourceType>& onlyTypes) {
  Unregister(m_byPlacement, placement, onlyTypes);
}
void InventoryHistoryService::UnregisterItemTransactionSubPlacementType(const std::string& subPlacement,
                                                                        const std::vector<ResourceType>& onlyTypes) {
  Unregister(m_bySubPlacement, subPlacement, onlyTypes);
}
void InventoryHistoryService::UnregisterItemTransactionPlacementId(const std::string& placementId,
                                                                   const std::vector<ResourceType>& onlyTypes) {
  Unregister(m_byPlacementId, placementId, onlyTypes);
}

// Ends the registrations themselves, not just their contents.
void InventoryHistoryService::UnregisterAllItemTransactions(bool placementTypes, bool subPlacementTypes, bool placementIds) {
  if (placementTypes) m_byPlacement.Clear();
  if (subPlacementTypes) m_bySubPlacement.Clear();
  if (placementIds) m_byPlacementId.Clear();
}

// ---- Multiplying

bool InventoryTransactionUtils::ContainsRewardsToStartInventoryTransaction(const std::vector<Ptr<IStoreReward>>& rewards) {
  // One reward that needs a transaction is enough; an empty list gives false.
  return std::any_of(rewards.begin(), rewards.end(), [](const Ptr<IStoreReward>& reward) { return reward->NeedsTransaction(); });
}

// The caller gets the transaction open and has to finish it.
Ptr<InventoryTransaction> InventoryTransactionUtils::StartTransactionMultiplyingPreviousReward(InventoryService& inventory,
                                                                                               const RewardsTransactionInfo& info,
                                                                                               const std::vector<std::string>& mainIds) {
  Json context;
  // A single id and several ids go under different keys, the latter joined as "12,13". Without ids
  // the context stays a null Json, which the tracking skips because it reads only objects.
  if (mainIds.size() == 1) context[MAIN_TRANSACTION_ID] = mainIds.front();
  if (mainIds.size() > 1) context[MAIN_TRANSACTION_IDS_ARRAY] = DebugUtils::Join(mainIds, ",");

  const bool isVideo = info.UserAction == UserAction::RV;
  // get_if gives nullptr when the metadata holds another alternative. Such a mismatch leads to
  // empty ids and no payment instead of an exception.
  const auto* video = isVideo ? std::get_if<RewardsTransactionMetadataRV>(&info.Metadata) : nullptr;
  const auto* paid =
      info.UserAction == UserAction::Double ? std::get_if<RewardsTransactionMetadataResourcePayment>(&info.Metadata) : nullptr;
  Ptr<InventoryTransaction> transaction =
      inventory.StartTransaction(isVideo ? InventoryTransactionPlacement::RV : InventoryTransactionPlacement::unknown,
                                 video ? video->TrackingId : "", video ? video->ImpressionId : "", std::move(context));
  const std::optional<ResourceData> payment = video ? video->PaymentResource : paid ? std::optional(paid->PaymentResource) : std::nullopt;
  // A payment of unknown type or below 1 is left out here, since OnItemChanged would refuse such
  // an amount with an error.
  if (payment && IsValidResourceData(*payment)) transaction->RemoveResource(*payment);
  return transaction;
}

}  // namespace game

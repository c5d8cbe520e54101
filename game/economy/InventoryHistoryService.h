#pragma once
#include <vector>

#include "game/core/IService.h"
#include "game/core/ResourceType.h"
#include "game/economy/InventoryTransaction.h"

namespace game {
using namespace engine;

class InventoryService;
struct RewardsTransactionInfo;

// Remembers what was booked under chosen placements, so that it can be shown and multiplied after a match.
class InventoryHistoryService : public Object, public virtual IService {
public:
  using Placement = InventoryTransactionPlacement;
  using Changes = std::vector<ResourceData>;  // a removal is negative
  explicit InventoryHistoryService(Ptr<InventoryService>);
  void Dispose() override;

  void RegisterTransactionIdPlacementType(Placement, const std::string& transactionId);  // the first one stays
  std::string GetTransactionIdPlacementType(Placement) const;                            // may be none
  void UnregisterTransactionIdPlacementType(Placement placement) { m_ids.Remove(placement); }
  void UnregisterAllTransactionIds() { m_ids.Clear(); }

  // Changes are kept from registering on. The lists given are the service's own, nullptr without one: read them at once.
  void RegisterItemTransactionPlacementType(Placement placement) { m_byPlacement.Add(placement, {}); }
  const Changes* GetItemTransactionsPlacementType(Placement placement) const { return m_byPlacement.Find(placement); }
  void UnregisterItemTransactionPlacementType(Placement placement, const std::vector<ResourceType>& onlyTypes = {});
  void RegisterItemTransactionSubPlacementType(const std::string& subPlacement) { m_bySubPlacement.Add(subPlacement, {}); }
  const Changes* GetItemTransactionSubPlacementType(const std::string& subPlacement) const { return m_bySubPlacement.Find(subPlacement); }
  void UnregisterItemTransactionSubPlacementType(const std::string& subPlacement, const std::vector<ResourceType>& onlyTypes = {});
  void RegisterItemTransactionPlacementId(const std::string& placementId) { m_byPlacementId.Add(placementId, {}); }
  const Changes* GetItemTransactionsPlacementId(const std::string& placementId) const { return m_byPlacementId.Find(placementId); }
  void UnregisterItemTransactionPlacementId(const std::string& placementId, const std::vector<ResourceType>& onlyTypes = {});
  void UnregisterAllItemTransactions(bool placementTypes, bool subPlacementTypes, bool placementIds);

private:
  void OnInventoryChanged(ResourceType, int before, int change, const InventoryTransactionTrackingData&);
  Ptr<InventoryService> m_inventoryService;
  OrderedMap<Placement, std::string> m_ids;
  OrderedMap<Placement, Changes> m_byPlacement;
  OrderedMap<std::string, Changes> m_bySubPlacement, m_byPlacementId;
};

struct InventoryTransactionUtils {
  static constexpr const char *MAIN_TRANSACTION_ID = "main_transaction_id", *MAIN_TRANSACTION_IDS_ARRAY = "main_transaction_ids_array";
  static bool IsValidResourceData(const ResourceData& data) { return data.resourceType != ResourceType::Unknown && data.amount >= 1; }
  static bool ContainsRewardsToStartInventoryTransaction(const std::vector<Ptr<struct IStoreReward>>&);
  // An open transaction that has booked the payment already; add what comes on top.
  static Ptr<InventoryTransaction> StartTransactionMultiplyingPreviousReward(InventoryService&, const RewardsTransactionInfo&,
                                                                             const std::vector<std::string>& mainTransactionIds);
};

}  // namespace game

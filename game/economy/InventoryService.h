#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "game/core/IService.h"
#include "game/core/PersistentValue.h"
#include "game/core/SerializableDictionary.h"
#include "game/economy/InventoryTransaction.h"

namespace game {

struct ClearAllPersistentDataSignal;
class SignalService;

struct InventoryPersistentData {
  int transactionId = -1;
  SerializableDictionary<std::string, int> items;
  bool operator==(const InventoryPersistentData&) const = default;
  void Describe(Fields&);
};

enum class InventoryItemTransactionError { EmptyTransactionId, QuantityClampedToZero, DuplicatedItemIdInTransaction, NonPositiveAmount };

struct InventoryItemTransactionResult {
  bool completed = false;
  std::vector<InventoryItemTransactionError> errors;
  std::string ToString() const;
};

// Holds the player's balance of everything, and is the only place where one changes.
class InventoryService : public Object, public virtual IService {
public:
  explicit InventoryService(Ptr<SignalService>);
  Ptr<InventoryTransaction> StartTransaction(InventoryTransactionPlacement, std::string subPlacementType = {},
                                             std::string placementId = {});
  Ptr<InventoryTransaction> StartTransaction(InventoryTransactionPlacement, std::string subPlacementType, std::string placementId,
                                             const Json& additionalContext);
  int GetResourceAmount(ResourceType);
  int GetSeenAmount(ResourceType type) { return std::max(GetResourceAmount(type) - m_unseen[type], 0); }  // for counters
  bool HasResource(ResourceType);                                                                         // also when it is 0
  void CreateResource(ResourceType);
  void RemoveFromPersistency(ResourceType);
  void SavePersistentData();
  void ResetPersistentData();
  void Dispose() override;

  std::string CurrentTransactionId;  // of the one started last
  Event<ResourceType, int /*before*/, int /*change*/, const InventoryTransactionTrackingData&> InventoryChanged;
  Event<ResourceType> SeenAmountChanged;  // without a change of the amount

private:
  friend class UnseenGains;
  Ptr<InventoryTransaction> Begin(InventoryTransactionTrackingData);
  using Persistent = PersistentValue<std::shared_ptr<InventoryPersistentData>>;
  static bool LoggingEnabled();
  Persistent& PersistentData();
  InventoryPersistentData& Data() { return *PersistentData().Value(); }
  void OnItemChanged(InventoryTransaction&, sdk::TransactionType, ResourceType, int amount);
  void OnFinished(InventoryTransaction&, bool save);
  void OnClearAllPersistentData(const ClearAllPersistentDataSignal&) { ResetPersistentData(); }
  void Detach(InventoryTransaction&);
  void LogTransaction(const char* prefix, InventoryTransaction&) const;

  Ptr<SignalService> m_signalService;
  std::unique_ptr<Persistent> m_persistentData;
  OrderedMap<Ptr<InventoryTransaction>, std::vector<InventoryItemTransactionResult>> m_startedTransactions;
  std::map<ResourceType, int> m_unseen;
};

// Gains that a screen has still to show: they are stored, but the counters leave them out as long as this lives.
class UnseenGains {
public:
  UnseenGains(Ref<InventoryService>, std::vector<ResourceData>);
  ~UnseenGains();
  UnseenGains(const UnseenGains&) = delete;
  void Show();  // they fly to their counters

private:
  Ref<InventoryService> m_inventory;
  std::vector<ResourceData> m_gains;
};

}  // namespace game

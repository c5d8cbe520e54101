/*
 * Keeps the balances in one persistent record and books changes to them through transactions.
 * Begin numbers a transaction, listens to its two events and lists it as started. Each item change
 * then comes to OnItemChanged, which alters the balance in memory, reports it to the tracking and
 * raises InventoryChanged. OnFinished takes the transaction off the list, detaches it and saves if
 * asked to. UnseenGains works beside this: it lowers only what the counters show, not the balance.
 */
#include "game/economy/InventoryService.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/core/TextExtensions.h"
#include "game/economy/InventoryTracking.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

using sdk::TransactionType;
using ItemError = InventoryItemTransactionError;

std::string InventoryItemTransactionResult::ToString() const {
  return Format("completed: {0}, errors: {1}", completed, DebugUtils::Join(errors, ", "));
}

InventoryService::InventoryService(Ptr<SignalService> signalService) : m_signalService(std::move(signalService)) {
  m_signalService->ObserveSignal<ClearAllPersistentDataSignal>(this, &InventoryService::OnClearAllPersistentData);
}

// Open transactions may outlive the service, so their callbacks into it are removed here. What
// they had booked is in the saved data, as balances change at once and not on finishing.
void InventoryService::Dispose() {
  SavePersistentData();
  m_signalService->RemoveSignalObserver<ClearAllPersistentDataSignal>(this, &InventoryService::OnClearAllPersistentData);
  for (auto [transaction, results] : m_startedTransactions) Detach(*transaction);
  m_startedTransactions.Clear();
}

// ---- Balances

InventoryService::Persistent& InventoryService::PersistentData() {
  if (!m_persistentData)
    m_persistentData.reset(new Persistent("Inventory", std::make_shared<InventoryPersistentData>(), ConflictResolution::Latest));
  // Data() dereferences this value without a check, so a null has to be replaced before it is
  // returned.
  if (!m_persistentData->Value()) m_persistentData->Reset();  // the stored text was none
  return *m_persistentData;
}

// A missing entry reads as 0 and is not created by asking; use HasResource to tell the two apart.
int InventoryService::GetResourceAmount(ResourceType type) {
  const int* amount = Data().items.Find(EnumName(type));
  return amount ? *amount : 0;
}

bool InventoryService::HasResource(ResourceType type) { return Data().items.Contains(EnumName(type)); }
void InventoryService::CreateResource(ResourceType type) { Data().items.Add(EnumName(type), 0); }
void InventoryService::RemoveFromPersistency(ResourceType type) { Data().items.Remove(EnumName(type)); }
// The value is a shared pointer whose content was changed in place. Old and new are the same
// pointer, so a comparison could not show that there is something to store.
void InventoryService::SavePersistentData() { PersistentData().SetValueForced(PersistentData().Value()); }
void InventoryService::ResetPersistentData() { PersistentData().Reset(); }

// ---- Transactions

bool InventoryService::LoggingEnabled() {
  // Worked out once, at the first call; changing the log filter later has no effect here.
  static const bool s_isEnabled = Log::enabled && Log::filter == LogType::Log;
  return s_isEnabled;
}

void InventoryService::LogTransaction(const char* prefix, InventoryTransaction& transaction) const {
  if (!LoggingEnabled()) return;
  std::string text = prefix + transaction.ToString();
  if (const auto* results = m_startedTransactions.Find(&transaction)) {
    std::vector<std::string> texts;
    for (const InventoryItemTransactionResult& result : *results) texts.push_back(result.ToString());
    text += " [results]: [" + DebugUtils::Join(texts, "], [") + "]";
  }
  LogChannels::Inventory.LogDebug(text);
}

Ptr<InventoryTransaction> InventoryService::StartTransaction(InventoryTransactionPlacement placement, std::string subPlacementType,
                                                             std::string placementId) {
  return Begin({{}, placement, std::move(subPlacementType), std::move(placementId), {}});
}

Ptr<InventoryTransaction> InventoryService::StartTransaction(InventoryTransactionPlacement placement, std::string subPlacementType,
                                                             std::string placementId, const Json& additionalContext) {
  // The context is copied, so the caller's object need not live as long as the transaction.
  return Begin({{}, placement, std::move(subPlacementType), std::move(placementId), std::make_shared<Json>(additionalContext)});
}

Ptr<InventoryTransaction> InventoryService::Begin(InventoryTransactionTrackingData data) {
  // The counter starts at -1 and is raised before use, so the first id is "0". It is stored with
  // the balances and goes on from there after a restart.
  CurrentTransactionId = std::to_string(++Data().transactionId);
  // Open transactions bring only a warning; the new one starts all the same and they stay active
  // side by side.
  if (m_startedTransactions.Count()) {
    std::vector<std::string> open;
    for (auto [transaction, results] : m_startedTransactions) open.push_back("[" + transaction->ToString() + "]");
    LogChannels::Inventory.LogWarning("Trying to start a new transaction [id=" + CurrentTransactionId +
                                      "] while there are still some active " + DebugUtils::Join(open, ", "));
  }
  data.TransactionId = CurrentTransactionId;
  const auto transaction = Make<InventoryTransaction>(std::move(data));
  transaction->m_itemChanged.Add(this, &InventoryService::OnItemChanged);
  transaction->m_finished.Add(this, &InventoryService::OnFinished);
  // The entry holds the transaction and collects one result per item change until it is finished.
  m_startedTransactions.Add(transaction, {});
  LogTransaction("Started transaction ", *transaction);
  return transaction;
}

// Books one change. Only an amount below 1 stops it; the other errors are logged and noted while
// the booking goes on, so a result can be completed and still carry errors.
void InventoryService::OnItemChanged(InventoryTransaction& transaction, TransactionType direction, ResourceType type, int amount) {
  const Ptr<InventoryTransaction> key = &transaction;
  InventoryItemTransactionResult result;
  auto fail = [&](ItemError error, const std::string& text) {
    LogChannels::Inventory.LogError(text);
    result.errors.push_back(error);
  };
  // Looks the list up at the moment of keeping, because a listener may have finished the
  // transaction by then. The result is dropped in that case.
  auto keepResult = [&] {
    if (auto* results = m_startedTransactions.Find(key)) results->push_back(result);
  };
  if (!m_startedTransactions.Contains(key))
    fail(ItemError::EmptyTransactionId, Format("No active transaction. Please call method StartTransaction before "
                                               "adding or removing resources. [{0}]",
                                               transaction.ToString()));
  if (amount < 1) {
    fail(ItemError::NonPositiveAmount, Format("Trying to update a non-positive amount of resources. Resource: {0}, Amount: {1}, "
                                              "TransactionType: {2}. [{3}]",
                                              type, amount, direction, transaction.ToString()));
    return keepResult();
  }

  // Creates the entry at 0 when there is none. This comes after the amount check, so a refused
  // amount leaves no entry behind.
  int& balance = Data().items[EnumName(type)];
  const int before = balance;
  if (direction == TransactionType::In) {
    balance = AddInRange(before, amount);
  } else if (before >= amount) {
    balance -= amount;
  } else {
    fail(ItemError::QuantityClampedToZero, Format("Trying to remove more resources than available. Resource: {0}, Available: {1}, "
                                                  "Trying to remove: {2}. Clamping to zero. [{3}]",
                                                  type, before, amount, transaction.ToString()));
    balance = 0;
  }
  // For a balance that was not negative this is what really happened. Removing 8 from 5 gives
  // after 0 and change -5, while the sum below and the tracking get the full 8.
  const int after = balance, change = before < 0 ? 0 : AddInRange(after, -before);

  // Sums are kept per direction, so adding and removing the same type is no duplicate. A new entry
  // starts at 0 and amounts are at least 1, so a sum other than 0 means the type was booked
  // before: 10 and then 5 gives 15 and an error.
  int& sum = (direction == TransactionType::In ? transaction.ItemTransactionsIn : transaction.ItemTransactionsOut)[type];
  if (sum)
    fail(ItemError::DuplicatedItemIdInTransaction, Format("Duplicated resource type {0} in the same transaction [transactionType={1}]. "
                                                          "Summing up the quantities. [{2}]",
                                                          type, direction, transaction.ToString()));
  sum = AddInRange(sum, amount);

  InventoryTracking::TrackItemTransaction(type, amount, direction, after, transaction.TrackingData);
  result.completed = true;
  const InventoryTransactionTrackingData trackingData = transaction.TrackingData;  // a listener may finish the transaction
  InventoryChanged.Raise(type, before, change, trackingData);
  keepResult();
}

void InventoryService::OnFinished(InventoryTransaction& transaction, bool save) {
  // Has to come before the removal below, since the results are printed from the list of started
  // transactions.
  LogTransaction("Finished transaction ", transaction);
  if (!transaction.ItemTransactionsIn.Count() && !transaction.ItemTransactionsOut.Count())
    LogChannels::Inventory.LogWarning("Finishing transaction [" + transaction.ToString() + "] without any item transactions");
  if (!m_startedTransactions.Remove(&transaction))
    LogChannels::Inventory.LogWarning("Finishing a transaction not recorded in started transactions [" + transaction.ToString() + "]");
  Detach(transaction);
  // Without saving, the changed balances stay in memory until the next save.
  if (save) SavePersistentData();
}

// Both callbacks come off before Dispose, so these events can no longer reach the service from
// there.
void InventoryService::Detach(InventoryTransaction& transaction) {
  transaction.m_itemChanged.Remove(this, &InventoryService::OnItemChanged);
  transaction.m_finished.Remove(this, &InventoryService::OnFinished);
  transaction.Dispose();
}

// ---- What a screen has still to show

UnseenGains::UnseenGains(Ref<InventoryService> inventory, std::vector<ResourceData> gains)
    : m_inventory(std::move(inventory)), m_gains(std::move(gains)) {
  // The inventory must exist here. With a balance of 150 and a gain of 50, GetSeenAmount gives 100
  // until Show is called.
  for (const ResourceData& gain : m_gains) m_inventory->m_unseen[gain.resourceType] += gain.amount;
  // Raised in a second pass, so a listener that reads several counters finds all gains already
  // held back.
  for (const ResourceData& gain : m_gains) m_inventory->SeenAmountChanged.Raise(gain.resourceType);
}

// Releases whatever was not shown, so the counters do not stay too low when a screen closes early.
UnseenGains::~UnseenGains() {
  Guard("gains", [this] { Show(); });
}

void UnseenGains::Show() {
  // The list is emptied first, so a second Show, also one from a listener or the destructor, takes
  // nothing off twice.
  const std::vector<ResourceData> gains = std::exchange(m_gains, {});
  // The inventory may be gone by now, and the held back amounts with it.
  if (!m_inventory) return;
  for (const ResourceData& gain : gains) m_inventory->m_unseen[gain.resourceType] -= gain.amount;
  for (const ResourceData& gain : gains) m_inventory->SeenAmountChanged.Raise(gain.resourceType);
}

void InventoryPersistentData::Describe(Fields& fields) { fields(NAMED(transactionId))(NAMED(items)); }

}  // namespace game

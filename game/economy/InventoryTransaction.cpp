/*
 * Reports changes of balances and applies none itself: adding and removing raise one event per
 * call at once, and finishing raises another with the save flag. The lists of changes are only
 * printed and cleared here; they are filled from outside. After Dispose these three calls throw.
 */
#include "game/economy/InventoryTransaction.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/core/TextExtensions.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

// Strings go in as they are and other values as JSON text; a missing context, or one that is not
// an object, prints as null.
static std::string ContextText(const std::shared_ptr<const Json>& context) {
  if (!context || !context->is_object()) return "null";
  OrderedMap<std::string, std::string> texts;
  for (const auto& [key, value] : context->items()) texts.Add(key, value.is_string() ? value.get<std::string>() : JsonText(value));
  return DebugUtils::PrintDictionary(texts);
}

std::string InventoryTransactionTrackingData::ToString() const {
  return "id: " + TransactionId + ", " + Format("placementType: {0}, ", PlacementType) + "subPlacementType: " + SubPlacementType +
         ", placementId: " + PlacementId + ", additionalContext: " + ContextText(AdditionalContext);
}

std::string InventoryTransaction::ToString() const {
  return "Transaction " + TrackingData.ToString() + ", itemTransactionsIn: " + DebugUtils::PrintDictionary(ItemTransactionsIn) +
         ", itemTransactionsOut: " + DebugUtils::PrintDictionary(ItemTransactionsOut) + ", ";
}

void InventoryTransaction::ThrowIfDisposed(const char* intent) const {
  if (m_isDisposed) throw Error(std::string("[InventoryTransaction] Trying to ") + intent + " a disposed transaction");
}

InventoryTransaction& InventoryTransaction::AddResource(ResourceType type, int amount) {
  ThrowIfDisposed("add resources to");
  m_itemChanged.Raise(*this, sdk::TransactionType::In, type, amount);
  return *this;
}

InventoryTransaction& InventoryTransaction::RemoveResource(ResourceType type, int amount) {
  ThrowIfDisposed("remove resources to");
  m_itemChanged.Raise(*this, sdk::TransactionType::Out, type, amount);
  return *this;
}

void InventoryTransaction::FinishTransaction(bool save) {
  ThrowIfDisposed("finish");
  // Without this reference the object could be destroyed while its own event is still being
  // raised.
  const Ptr<InventoryTransaction> keep = this;  // the service drops it
  m_finished.Raise(*this, save);
}

void InventoryTransaction::Dispose() {
  // From here on the changing calls throw, though the object lives on while someone refers to it.
  m_isDisposed = true;
  TrackingData = {};
  ItemTransactionsIn.Clear();
  ItemTransactionsOut.Clear();
}

}  // namespace game

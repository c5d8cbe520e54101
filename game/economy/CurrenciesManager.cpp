/*
 * Checks prices against the inventory, takes the payment and leads a player who has too little to
 * the store or a message. Both forms of TryBuy end in the one with a context, which checks the
 * balance first and then removes the price in a single transaction. The cheats change balances
 * through the same inventory transactions, under their own placement.
 */
#include "game/economy/CurrenciesManager.h"

#include "engine/base/Json.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryTracking.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/ShopData.h"
#include "game/economy/StoreNavigationService.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIToastService.h"

namespace game {

// The store comes first. The message is for resources without a store category or for when the
// store can't be reached, and nothing is shown if a service or the resource's view data is
// missing.
static void LeadToMore(ResourceType type) {
  const CategoryType category = type == ResourceType::Battery4XMap ? CategoryType::Energy
                                : type == ResourceType::Gems       ? CategoryType::Gems
                                : type == ResourceType::Coins      ? CategoryType::Coins
                                : type == ResourceType::SkipIts    ? CategoryType::Tickets
                                                                   : CategoryType::None;
  const auto store = ServiceLocator::FindGlobal<StoreNavigationService>();
  if (store && category != CategoryType::None && store->IsStoreInReach()) return store->OpenStore(category);
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  const auto toasts = ServiceLocator::FindGlobal<UIToastService>();
  const ResourceViewData* look = looks ? looks->GetInventoryResource(type) : nullptr;
  if (look && texts && toasts) toasts->Show(texts->GetTranslation("TXT_RESOURCE_NOT_ENOUGH", texts->GetTranslation(look->localizationKey)));
}

// A balance equal to the price is enough. A shortfall has a visible effect, so this isn't a plain
// query to be called for every price on a screen.
bool CurrenciesManager::CanPayOrLeadToMore(const ResourceData& price) {
  if (ServiceLocator::Global()->Get<InventoryService>()->GetResourceAmount(price.resourceType) >= price.amount) return true;
  LeadToMore(price.resourceType);
  return false;
}

CurrenciesManager::Result CurrenciesManager::TryBuy(const ResourceData& price, const std::function<void(Result)>& callback,
                                                    InventoryTransactionPlacement placement, const std::string& subPlacement,
                                                    const std::string& placementId) {
  return TryBuy(price, callback, placement, subPlacement, placementId, {});
}

CurrenciesManager::Result CurrenciesManager::TryBuy(const ResourceData& price, const std::function<void(Result)>& callback,
                                                    InventoryTransactionPlacement placement, const std::string& subPlacement,
                                                    const std::string& placementId, const Json& context) {
  // On a shortfall the store or the message has already had its turn when the caller gets
  // FailedNotHandled.
  const Result result = CanPayOrLeadToMore(price) ? Result::Success : Result::FailedNotHandled;
  // A price of 0 succeeds without a transaction.
  if (result == Result::Success && price.amount > 0)
    ServiceLocator::Global()
        ->Get<InventoryService>()
        ->StartTransaction(placement, subPlacement, placementId, context)
        ->RemoveResource(price)
        .FinishTransaction();
  // Called after the payment, so the callback sees the reduced balance. It gets the same result
  // that is returned, so a caller that acts on both would act twice.
  if (callback) callback(result);
  return result;
}

// All changes go into one transaction. The sign picks the direction, and a removal is passed as a
// positive number: -30 removes 30. A change of 0 is skipped.
void InventoryCheats::UpdateResources(const std::vector<ResourceData>& changes) {
  if (changes.empty()) return;
  constexpr const char* Cheat = InventoryTransactionSubPlacement::CHEAT;
  const auto transaction =
      ServiceLocator::Global()->Get<InventoryService>()->StartTransaction(InventoryTransactionPlacement::cheats, Cheat, Cheat);
  for (const ResourceData& change : changes) {
    if (change.amount > 0) transaction->AddResource(change);
    if (change.amount < 0) transaction->RemoveResource(change.resourceType, -change.amount);
  }
  transaction->FinishTransaction();
}

static int Balance(ResourceType type) { return ServiceLocator::Global()->Get<InventoryService>()->GetResourceAmount(type); }

// Turns the wanted amount into a difference: from 120 to 50 is a change of -70. An equal balance
// starts no transaction.
void InventoryCheats::SetResourceAmount(ResourceType type, int amount) {
  if (Balance(type) != amount) UpdateResources({{type, amount - Balance(type)}});
}

// The balances are read before anything is removed, so each type should be listed once. Types
// without a balance are left out, and if none remain UpdateResources returns at once.
void InventoryCheats::ClearResources(const std::vector<ResourceType>& types) {
  std::vector<ResourceData> changes;
  for (const ResourceType type : types)
    if (Balance(type) > 0) changes.push_back({type, -Balance(type)});
  UpdateResources(changes);
}

}  // namespace game

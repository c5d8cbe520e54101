#pragma once
#include <functional>

#include "game/economy/InventoryService.h"

namespace game {

// Spends a price, or leads the player to where he gets more.
struct CurrenciesManager {
  enum class Result { Undefined = -1, Success, FailedHandled, FailedNotHandled };
  static Result TryBuy(const ResourceData& price, const std::function<void(Result)>& callback, InventoryTransactionPlacement,
                       const std::string& subPlacement = {}, const std::string& placementId = {});
  static Result TryBuy(const ResourceData& price, const std::function<void(Result)>& callback, InventoryTransactionPlacement,
                       const std::string& subPlacement, const std::string& placementId, const Json& additionalContext);
  static bool CanPayOrLeadToMore(const ResourceData& price);  // for who books the price himself
};

// For developers.
struct InventoryCheats {
  static void UpdateResources(const std::vector<ResourceData>&);  // a negative amount is taken away
  static void AddResource(ResourceType type, int amount) { UpdateResources({{type, amount}}); }
  static void RemoveResource(ResourceType type, int amount) { UpdateResources({{type, -amount}}); }
  static void SetResourceAmount(ResourceType, int amount);
  static void ClearResources(const std::vector<ResourceType>&);
  static void ClearResource(ResourceType type) { ClearResources({type}); }
};

}  // namespace game

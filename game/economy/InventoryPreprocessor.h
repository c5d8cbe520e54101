#pragma once
#include "game/economy/EconomyConfigs.h"
#include "game/economy/InventoryService.h"

namespace game {

// Once at each start: takes over what older versions kept, and gives a new player what he starts with.
class InventoryPreprocessor {
public:
  static constexpr const char* CurrencyKeyPrefix = "Quenzo.Optimization.CurrencyV2.";
  InventoryPreprocessor(Ptr<InventoryService>, Ptr<InventoryInitialResourcesConfig>);
  void Process();

private:
  void MigrateLegacyCurrencies();
  void RemoveBricks();
  void GrantInitialResources();
  Ptr<InventoryService> m_inventoryService;
  Ptr<InventoryInitialResourcesConfig> m_config;
};

}  // namespace game

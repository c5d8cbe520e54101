/*
 * Brings the stored balances up to date before play: old amounts from the preferences move into
 * the inventory, bricks are dropped, and starting resources are granted. The order matters,
 * because the grant skips a resource that already has an entry, and the migration is what makes
 * entries for amounts kept in the old place. Both steps open their transaction only when there is
 * something to add, so a start with nothing to do books nothing.
 */
#include "game/economy/InventoryPreprocessor.h"

#include <set>

#include "engine/base/Json.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/economy/InventoryTracking.h"

namespace game {

InventoryPreprocessor::InventoryPreprocessor(Ptr<InventoryService> inventory, Ptr<InventoryInitialResourcesConfig> config)
    : m_inventoryService(std::move(inventory)), m_config(std::move(config)) {}

void InventoryPreprocessor::Process() {
  MigrateLegacyCurrencies();
  RemoveBricks();
  GrantInitialResources();
}

void InventoryPreprocessor::MigrateLegacyCurrencies() {
  Ptr<InventoryTransaction> transaction;
  bool hasCreated = false;
  for (const EnumEntry& entry : EnumNames<ResourceType>()) {
    const auto type = ResourceType(entry.value);
    const CurrencyType currency = CurrencyTypeExtensions::ToCurrencyType(type);
    const std::string key = CurrencyKeyPrefix + CurrencyTypeExtensions::ToCurrencyId(currency);
    // Types without a currency and currencies without an old key have nothing to take over.
    if (currency == CurrencyType::None || !Preferences::Has(key)) continue;
    const int amount = Preferences::GetInt(key);
    // A stored 50 is added on top of the present balance. A stored 0 only makes an entry, which is
    // enough for GrantInitialResources to pass the resource over.
    if (amount > 0) {
      if (!transaction)
        transaction =
            m_inventoryService->StartTransaction(InventoryTransactionPlacement::initial_resources,
                                                 InventoryTransactionSubPlacement::MIGRATION, InventoryTransactionPlacementId::MIGRATION);
      transaction->AddResource(type, amount);
    } else if (!m_inventoryService->HasResource(type)) {
      m_inventoryService->CreateResource(type);
      hasCreated = true;
    }
    // Without this the next start would find the key again and add the amount a second time.
    Preferences::Delete(key);
  }
  // CreateResource changes only the data in memory, so new zero entries need a save of their own
  // when there is no transaction to finish.
  if (transaction)
    transaction->FinishTransaction();
  else if (hasCreated)
    m_inventoryService->SavePersistentData();
}

// Runs after the migration, so an entry that step may have made for bricks goes too.
void InventoryPreprocessor::RemoveBricks() {
  Preferences::Delete(std::string(CurrencyKeyPrefix) + "bricks");
  m_inventoryService->RemoveFromPersistency(ResourceType::Bricks);
}

void InventoryPreprocessor::GrantInitialResources() {
  const OrderedMap<ResourceType, int>* resources = m_config->ResourcesDictionary();
  // Null means the configured rewards could not be read; nothing is granted then.
  if (!resources) return;
  Ptr<InventoryTransaction> transaction;
  for (auto [type, amount] : *resources) {
    // An entry counts even at 0, so a player who has spent all his coins does not get the starting
    // coins again.
    if (m_inventoryService->HasResource(type)) continue;
    if (!transaction)
      transaction = m_inventoryService->StartTransaction(InventoryTransactionPlacement::initial_resources,
                                                         InventoryTransactionSubPlacement::INITIAL_RESOURCES,
                                                         InventoryTransactionPlacementId::INITIAL_RESOURCES);
    transaction->AddResource(type, amount);
  }
  if (transaction) transaction->FinishTransaction();
}

// Parses the rewards on the first call and returns the kept map afterwards. A failure is not kept:
// the caller gets nullptr and the next call tries again.
const OrderedMap<ResourceType, int>* InventoryInitialResourcesConfig::ResourcesDictionary() {
  if (m_resources) return &*m_resources;
  try {
    OrderedMap<ResourceType, int> resources;
    // Watched while it is parsed: afterwards nothing tells of a name that came twice in one object.
    std::set<ResourceType> types;
    // The set lasts for the whole parse, so doubles are also found across objects: [{"Coins": 5},
    // {"Coins": 7}] fails at the second name.
    const auto refuseDoubles = [&](int, nlohmann::json::parse_event_t event, Json& value) {
      ResourceType type;
      if (event == nlohmann::json::parse_event_t::key && TryParseEnum(value.get<std::string>(), type) && !types.insert(type).second)
        throw Error(value.get<std::string>() + " comes twice");
      return true;
    };
    // The expected form is a list of objects that map resource names to amounts, such as
    // [{"Coins": 100}, {"Gems": 5}].
    const Json list = Json::parse(Rewards, refuseDoubles);
    if (!list.is_array()) throw Error("it is no list");
    for (const Json& object : list)
      for (const auto& [name, amount] : object.items()) {
        ResourceType type;
        // Names that are no resource type are skipped, while an amount that is no number throws
        // and refuses the whole configuration.
        if (TryParseEnum(name, type)) resources.Add(type, amount.get<int>());
      }
    // The member is filled only after everything was read, so an error never leaves half a map
    // behind.
    return &m_resources.emplace(std::move(resources));
  } catch (const std::exception& error) {
    LogChannels::Inventory.LogError("[InventoryInitialResourcesConfig] Error parsing Rewards: " + Rewards + ", message=" + error.what());
    return nullptr;
  }
}

}  // namespace game

#pragma once
#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "game/core/ResourceType.h"

namespace sdk {
enum class TransactionType;
}

namespace game {

enum class InventoryTransactionPlacement : int {  // reports carry these names
  unknown = 0,
  RV = 1,
  game_finish = 2,
  ingame_gathering = 3,
  ingame_word_hunt = 4,
  game_start = 5,
  bank = 6,
  vip_status = 9,
  liveops_event = 10,
  ingame_powerup_upgrade = 11,
  diorama_filling = 12,
  pregame_boosters_refill = 13,
  pregame_booster_used = 14,
  map_4x = 15,
  time = 16,
  lives_refill = 17,
  energy_refill = 18,
  half_time_spin = 19,
  cheats = 20,
  continue_offer = 21,
  initial_resources = 22,
  hole_skins = 23,
  survey = 24,
  guard = 25,
  map_4x_compensation = 27,
  perk_activation = 28,
};

struct InventoryTransactionTrackingData {
  std::string TransactionId;
  InventoryTransactionPlacement PlacementType = InventoryTransactionPlacement::unknown;
  std::string SubPlacementType, PlacementId;
  std::shared_ptr<const Json> AdditionalContext;  // may be none
  std::string ToString() const;
};

// Groups changes of balances for reports and saving. Each change is applied at once: finish it in the frame that started it, so that
// it is stored wholly or not at all.
class InventoryTransaction : public Object {
public:
  explicit InventoryTransaction(InventoryTransactionTrackingData data) : TrackingData(std::move(data)) {}
  InventoryTransaction& AddResource(ResourceType, int amount);
  InventoryTransaction& AddResource(const ResourceData& data) { return AddResource(data.resourceType, data.amount); }
  InventoryTransaction& RemoveResource(ResourceType, int amount);  // never below zero
  InventoryTransaction& RemoveResource(const ResourceData& data) { return RemoveResource(data.resourceType, data.amount); }
  void FinishTransaction(bool save = true);  // using it afterwards throws; its id is gone, too
  std::string ToString() const;

  InventoryTransactionTrackingData TrackingData;
  OrderedMap<ResourceType, int> ItemTransactionsIn, ItemTransactionsOut;  // as asked for

private:
  friend class InventoryService;
  void ThrowIfDisposed(const char* intent) const;
  void Dispose();
  bool m_isDisposed = false;
  Event<InventoryTransaction&, sdk::TransactionType, ResourceType, int> m_itemChanged;
  Event<InventoryTransaction&, bool> m_finished;
};

}  // namespace game

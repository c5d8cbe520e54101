#pragma once
#include "game/core/Singleton.h"
#include "game/economy/InventoryService.h"

namespace game {

// Tries transactions by hand in the running game: P starts one, I adds, U removes, O finishes it.
class InventoryInspectorTests : public SingletonMBNotDestroyable<InventoryInspectorTests> {
public:
  void Describe(Fields&) override;

private:
  void OnFrame() override;
  void StartTransaction();
  InventoryTransactionPlacement m_placement = InventoryTransactionPlacement::liveops_event;
  std::string m_subPlacement = "hole_escape", m_placementId = "hole_escape_id";
  OrderedMap<std::string, std::string> m_context = {{"event_name", "hole_escape_name"}, {"event_type", "hole_escape_type"}};
  ResourceData m_resource{ResourceType::Coins, 100};
  Ptr<InventoryTransaction> m_transaction;
};

}  // namespace game

#pragma once
#include "game/core/IService.h"
#include "game/core/ResourceType.h"
#include "game/economy/InventoryTransaction.h"

namespace game {
using namespace engine;

class InventoryHistoryService;
class InventoryService;
struct RewardsTransactionInfo;

// What the player gained in a match, and what comes on top when he multiplies it.
class GameRewardsService : public Object, public virtual IService {
public:
  using Gains = OrderedMap<InventoryTransactionPlacement, std::vector<ResourceData>>;
  GameRewardsService(Ptr<InventoryService>, Ptr<InventoryHistoryService>);
  void Dispose() override {}
  Gains CalculatePendingResources() const;
  static std::vector<ResourceData> ListOf(const Gains&);
  std::vector<LiveOpsTournamentsResourceData> CalculatePendingLiveOpsTournamentResources() const;
  void ClaimGameplayRewards(const RewardsTransactionInfo&, const Gains&, int pendingTournamentItems = 0);  // closes the match
  void ClearGameInventoryHistory();

private:
  Ptr<InventoryService> m_inventoryService;
  Ptr<InventoryHistoryService> m_historyService;
};

}  // namespace game

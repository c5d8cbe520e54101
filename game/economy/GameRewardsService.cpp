/*
 * Works out what a match brought in, from the inventory history, and grants the extra that a
 * multiplier adds. The caller first collects the pending gains, may show them as one list, and
 * then passes them back to ClaimGameplayRewards. That books the extras in one transaction, updates
 * the tournament score and clears the history, so the next match starts from nothing.
 */
#include "game/economy/GameRewardsService.h"

#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryTransaction.h"
#include "game/economy/LiveOpsTournamentScores.h"
#include "game/economy/RewardsClaim.h"

namespace game {

using Placement = InventoryTransactionPlacement;

GameRewardsService::GameRewardsService(Ptr<InventoryService> inventory, Ptr<InventoryHistoryService> history)
    : m_inventoryService(std::move(inventory)), m_historyService(std::move(history)) {}

GameRewardsService::Gains GameRewardsService::CalculatePendingResources() const {
  Gains gains;
  for (const Placement placement : {Placement::ingame_gathering, Placement::game_finish})
    if (const auto* changes = m_historyService->GetItemTransactionsPlacementType(placement))
      for (const ResourceData& change : *changes)
        if (change.amount >= 1) gains[placement].push_back(change);
  return gains;
}

std::vector<ResourceData> GameRewardsService::ListOf(const Gains& gains) {
  std::vector<ResourceData> all;
  for (auto [placement, changes] : gains) all.insert(all.end(), changes.begin(), changes.end());
  return all;
}

std::vector<LiveOpsTournamentsResourceData> GameRewardsService::CalculatePendingLiveOpsTournamentResources() const {
  if (!ILiveOpsTournamentScores::AreEnabled()) return {};
  std::vector<LiveOpsTournamentsResourceData> items = (*ILiveOpsTournamentScores::Current)->GetAllTempRewards();
  std::erase_if(items, [](const LiveOpsTournamentsResourceData& item) { return item.amount < 1; });
  return items;
}

void GameRewardsService::ClaimGameplayRewards(const RewardsTransactionInfo& info, const Gains& gains, int pendingTournamentItems) {
  // With nothing pending, the history and the tournament counters are left untouched too.
  if (!gains.Count() && pendingTournamentItems < 1) return;
  OrderedMap<ResourceType, int> totals;
  std::vector<std::string> mainIds;
  for (auto [placement, changes] : gains) {
    bool hasExtra = false;
    for (const ResourceData& change : changes) {
      const int extra = ExtraAmount(change.amount, info.RewardsMultiplier);
      if (extra < 1) continue;
      // Sums by type across placements: extras of 10 and 5 coins become a single entry of 15.
      totals[change.resourceType] = AddInRange(totals[change.resourceType], extra);
      hasExtra = true;
    }
    // Only a placement that yielded an extra contributes its transaction id, so the new
    // transaction refers just to the rewards it multiplies.
    const std::string id = hasExtra ? m_historyService->GetTransactionIdPlacementType(placement) : "";
    if (!id.empty()) mainIds.push_back(id);
  }
  if (totals.Count()) {
    const Ptr<InventoryTransaction> transaction =
        InventoryTransactionUtils::StartTransactionMultiplyingPreviousReward(*m_inventoryService, info, mainIds);
    for (auto [type, amount] : totals) transaction->AddResource(type, amount);
    transaction->FinishTransaction();
  }
  if (ILiveOpsTournamentScores::AreEnabled()) {
    const Ref<ILiveOpsTournamentScores> scores = *ILiveOpsTournamentScores::Current;
    constexpr bool Incremental = true, Save = false;
    // A multiplier of 3 passes 2 as an increment, and 1 adds nothing. The temporary counters are
    // reset either way.
    if (info.RewardsMultiplier > 1) scores->UpdateEventScore(info.RewardsMultiplier - 1, Incremental, Save);
    scores->ResetAllTempCounters();
  }
  // Comes last because the ids above are read from this history.
  ClearGameInventoryHistory();
}

void GameRewardsService::ClearGameInventoryHistory() {
  // These are the two placements that CalculatePendingResources reads; one added there must be
  // added here as well.
  m_historyService->UnregisterTransactionIdPlacementType(Placement::ingame_gathering);
  m_historyService->UnregisterTransactionIdPlacementType(Placement::game_finish);
  m_historyService->UnregisterAllItemTransactions(true, true, true);
}

}  // namespace game

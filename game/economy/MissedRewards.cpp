/*
 * Queues granted rewards that the player has not seen and shows them one after another. Process
 * replaces the queue with the stored ones, so it belongs before any Add.
 */
#include "game/economy/MissedRewards.h"

#include "engine/base/Wait.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/InventoryService.h"
#include "game/economy/RewardsPopups.h"

namespace game {

MissedRewards::MissedRewards(Ptr<InventoryService> inventory) : m_inventoryService(std::move(inventory)) {}

void MissedRewards::Process() { m_claims = RewardsClaim::ReadUnseen(*m_inventoryService); }

void MissedRewards::Add(RewardsClaim granted) {
  granted.Keep(TypeOf<RewardsPopup_Chest>());
  granted.HoldBack(*m_inventoryService);
  m_claims.push_back(std::move(granted));
}

Task<> MissedRewards::ExecuteAndAwaitAsync(Token token) {
  while (!m_claims.empty()) {
    if (co_await Quietly(Until([] { return !CurrencyBarUIService::AreGainsFlying(); }, token))) co_return;  // of the one before
    // It leaves the queue before the wait, so Add can safely append meanwhile and a cancelled
    // popup is not repeated by this loop.
    RewardsClaim next = std::move(m_claims.front());
    m_claims.erase(m_claims.begin());
    if (co_await Quietly(Attach(RewardsPopups::Show(std::move(next)), token))) co_return;
  }
}

}  // namespace game

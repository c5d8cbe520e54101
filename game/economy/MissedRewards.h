#pragma once
#include "game/core/IService.h"
#include "game/economy/RewardsClaim.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

// What the player has won without seeing it, because the game was killed: home shows it.
class MissedRewards : public IConditionalTriggerStrategy, public virtual IService {
public:
  explicit MissedRewards(Ptr<InventoryService>);
  void Dispose() override { m_claims.clear(); }
  void Process();  // at the game's start: those that the last run left
  void Add(RewardsClaim granted);

  std::string TriggerId() const override { return "MissedRewards"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override { return !m_claims.empty(); }
  bool IsPrize() const override { return true; }
  Task<> ExecuteAndAwaitAsync(Token) override;

private:
  Ptr<InventoryService> m_inventoryService;
  std::vector<RewardsClaim> m_claims;
};

}  // namespace game

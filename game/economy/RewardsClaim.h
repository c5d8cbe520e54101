#pragma once
#include <functional>
#include <memory>

#include "engine/scene/Type.h"
#include "game/economy/InventoryTransaction.h"
#include "game/economy/RewardsTransactionInfo.h"

namespace game {
using namespace engine;

struct IReward;
class InventoryService;
class UnseenGains;

// Rewards that wait to be granted, all at once and once.
struct RewardsClaim {
  std::vector<Ptr<IReward>> RewardsToGive;
  game::InventoryTransactionPlacement InventoryTransactionPlacement = game::InventoryTransactionPlacement::unknown;
  std::string InventorySubPlacement = {}, InventoryPlacementId = {};
  std::optional<game::RewardsTransactionInfo> RewardsTransactionInfo = {};
  std::string TitleKey = {};              // above them; may be none
  std::function<bool()> IsStillDue = {};  // none: always
  std::function<void()> OnGranted = {};   // what it writes is stored together with the rewards
  void Grant(InventoryService&) const;

  // For a popup that shows them afterwards, in the next run if it must; the counters wait for it. false: they weren't due any more.
  bool GrantUnseen(InventoryService&, const Type& popup);
  void Keep(const Type& popup);                                    // for the next run, until they are seen
  void HoldBack(InventoryService&);                                // from the counters, until they are seen
  void MarkSeen() const;                                           // the counters show them, and no later run does
  static std::vector<RewardsClaim> ReadUnseen(InventoryService&);  // those that the last run has granted
  const Type* Popup = nullptr;
  std::shared_ptr<UnseenGains> Unseen = {};

private:
  Json Kept() const;
};

int ExtraAmount(int amount, float multiplier);  // on top of what was given; halves go to the even neighbour

}  // namespace game

/*
 * Carries out the grants: currency goes into the caller's transaction, tournament scores and skins
 * go straight to their own systems.
 */
#include "game/economy/StoreReward.h"

#include "game/economy/InventoryTransaction.h"
#include "game/economy/LiveOpsTournamentScores.h"
#include "game/economy/SkinsManager.h"

namespace game {

// Needs a transaction that isn't null; the amount counts only as part of it.
void CurrencyStoreReward::ClaimReward(Ref<InventoryTransaction> transaction, const std::string&, float multiplier, bool) {
  transaction->AddResource(m_resourceData.resourceType, Times(m_resourceData.amount, multiplier));
}

void LiveOpsTournamentsScoreStoreReward::ClaimReward(Ref<InventoryTransaction>, const std::string&, float multiplier, bool) {
  // While tournaments are off the score is dropped without a message.
  if (ILiveOpsTournamentScores::AreEnabled())
    (*ILiveOpsTournamentScores::Current)->ApplyScoreReward(m_resourceData.resourceType, Times(m_resourceData.amount, multiplier));
}

// A skin can't be multiplied, so the multiplier is ignored.
void SkinStoreReward::ClaimReward(Ref<InventoryTransaction>, const std::string& source, float, bool animated) {
  SkinsManager::Instance()->UnlockSkin(m_skinId, source, animated);
}

}  // namespace game

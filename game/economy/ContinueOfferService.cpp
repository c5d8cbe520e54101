/*
 * Keeps the list of continues used in a match and decides from it whether another one by video or
 * gems is possible and at what price. Each successful purchase adds an entry, and the number of
 * paid entries picks the next offer from the config. The list lives until ResetContinuesUsed
 * clears it, while the tutorial marks are kept in the preferences.
 */
#include "game/economy/ContinueOfferService.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryTracking.h"
#include "game/hole/GameSessionService.h"
#include "game/system/ABTestLoader.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

ContinueOfferService::ContinueOfferService(Ptr<InventoryService> inventory) : m_inventoryService(std::move(inventory)) {}
Ptr<ContinueOfferConfig> ContinueOfferService::RemoteConfig() { return ABTestLoader::GetRemoteConfig<ContinueOfferConfig>(); }

// Free continues are left out, so they don't move the player on to the next price. After Free, HC
// and RV the count is 2.
int ContinueOfferService::PaidContinuesUsedCount() const {
  return int(std::count_if(m_continuesUsed.begin(), m_continuesUsed.end(),
                           [](const ContinueData& one) { return one.Type != ContinueOfferType::Free; }));
}

static std::string TutorialKey(ContinueOfferService::TutorialId id) { return "ContinueOfferService.Tutorial." + EnumName(id); }
bool ContinueOfferService::IsTutorialCompleted(TutorialId id) const { return Preferences::GetInt(TutorialKey(id)) > 0; }
void ContinueOfferService::SetTutorialCompleted(TutorialId id, bool completed) { Preferences::Set(TutorialKey(id), int(completed)); }

void ContinueOfferService::PurchaseFree(EndGameResult result, Analytics::Placement placement) {
  m_continuesUsed.push_back({ContinueOfferType::Free, result, placement});
}

// The offer is checked against the count before this continue is added; a refusal leaves the list
// unchanged.
bool ContinueOfferService::PurchaseWithRV(EndGameResult result, Analytics::Placement placement) {
  if (!RemoteConfig()->CanContinueWithRV(PaidContinuesUsedCount())) {
    LogChannels::ContinueOffer.LogError(
        Format("Trying to continue with a video, but player can't with current config.\n"
               "PaidContinuesUsedCount: {0} | ContinueWithRV: {1}",
               PaidContinuesUsedCount(), RemoteConfig()->ContinueWithRV));
    return false;
  }
  m_continuesUsed.push_back({ContinueOfferType::RV, result, placement});
  return true;
}

// A negative price means that no continue is offered at this count, while 0 is a valid price that
// costs nothing. Both refusals return before the list or the gems are touched.
ContinueOfferService::PurchaseResult ContinueOfferService::PurchaseWithHC(EndGameResult result, Analytics::Placement placement) {
  const int price = RemoteConfig()->GetContinueHCCost(PaidContinuesUsedCount());
  if (price < 0) {
    LogChannels::ContinueOffer.LogError(
        Format("Trying to buy a continue offer with HC, but player can't with current config.\n"
               "{0}: {1} | {2}.Length: {3}",
               "PaidContinuesUsedCount", PaidContinuesUsedCount(), "ContinuePrices", RemoteConfig()->ContinuePrices.size()));
    return PurchaseResult::NotOffered;
  }
  if (m_inventoryService->GetResourceAmount(ResourceType::Gems) < price) return PurchaseResult::NotEnoughGems;
  // Added before the zero-price return, so a continue that costs nothing still counts as paid. The
  // transaction below also includes it: after one earlier continue, continue_count is 2.
  m_continuesUsed.push_back({ContinueOfferType::HC, result, placement});
  if (price == 0) return PurchaseResult::Success;

  Ptr<GameSessionService> session;
  // Without a session in the scene the purchase is tracked as a progression game.
  const bool isSpecial = ServiceLocator::TryGetSceneService(session) && session->GameMode != GameMode::Timer;
  m_inventoryService
      ->StartTransaction(
          InventoryTransactionPlacement::continue_offer,
          isSpecial ? InventoryTransactionSubPlacement::SPECIAL_MODE_GAME : InventoryTransactionSubPlacement::PROGRESSION_GAME,
          sdk::AnalyticsStorageHelper::GetGameRoundId(), {{"continue_count", TotalContinuesUsedCount()}})
      ->RemoveResource(ResourceType::Gems, price)
      .FinishTransaction();
  return PurchaseResult::Success;
}

}  // namespace game

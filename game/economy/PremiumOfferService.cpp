/*
 * Shows the browser promotion as a conditional trigger and waits until it is closed. ShouldTrigger
 * decides, ExecuteAndAwaitAsync sends the show signal, and the closed signal clears m_isOpen,
 * which ends the wait.
 */
#include "game/economy/PremiumOfferService.h"

#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/GoogleChromePromotionBridge.h"
#include "game/system/ABTestLoader.h"

namespace game {

PremiumOfferService::PremiumOfferService(Ptr<SignalService> signals) : m_signalService(std::move(signals)) {
  m_signalService->ObserveSignal<GoogleChromePromotionClosedSignal>(this, [this](const auto&) { m_isOpen = false; });
}

bool PremiumOfferService::ShouldTrigger() const {
  if (DEBUG_ForceShowOffer) return true;
  return m_hasPlayed && !m_wasShown && ABTestLoader::GetRemoteConfig<TessalyChromePromotionConfig>()->ChromePromotionFirst &&
         !Preferences::Has(HoleCustomGoogleChromePromotionBanner::PLAYER_PREF_CLICKED_ON_INSTALL);
}

Task<> PremiumOfferService::ExecuteAndAwaitAsync(Token token) {
  if (!FindFirst<GoogleChromePromotionBridge>()) co_return;
  // Set before the signal goes out, so a close that arrives during the dispatch isn't overwritten
  // and the wait still ends.
  m_wasShown = m_isOpen = true;
  m_signalService->DispatchSignal<ShowGoogleChromePromotionSignal>();
  co_await Quietly(Until([this] { return !m_isOpen; }, token));
}

}  // namespace game

/*
 * Switches a native advert on once one is loaded and the remote configuration wants it, and
 * unlocks a skin in return for a watched video. TryShow and TryLater call each other until an
 * advert is there. Hide leaves a flag behind that a delayed attempt checks before it shows
 * anything.
 */
#include "game/publisher/NativeAdvController.h"

#include "engine/base/Wait.h"
#include "game/economy/SkinsManager.h"
#include "game/publisher/AdManager.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/ABTestLoader.h"
#include "sdk/AdsManager.h"

namespace game {

static bool IsWanted() { return ABTestLoader::GetRemoteConfig<NativeAdsConfig>()->IsEnabled; }

void NativeAdvController::Describe(Fields& f) { f(NAMED(_native)); }

// TryShow(3, false) lowers the flag and waits 3 seconds, then TryLater calls TryShow(0, true). If
// nothing is loaded by then, it waits 1 second and asks again. A Hide during the wait raises the
// flag, and the attempt ends without showing.
void NativeAdvController::TryShow(float delay, bool wasDelayed) {
  const bool isLoaded = sdk::AdsManager::NativeAds.state == sdk::BaseAd::State::Loaded;
  if (delay > 0) m_cancelSquarePromoShow = false;
  if (delay > 0 || !isLoaded) {
    m_retry.Renew();
    return Start(TryLater(delay > 0 ? delay : 1, m_retry));
  }
  if (IsWanted() && !(wasDelayed && m_cancelSquarePromoShow)) Show();
}

Task<> NativeAdvController::TryLater(float delay, Token token) {
  // Quietly gives true for a cancelled wait, so a cancelled attempt ends here and does not touch
  // the component again.
  if (!co_await Quietly(Delay(delay, Clock::Unscaled, token))) TryShow(0, true);
}

void NativeAdvController::Hide() {
  m_cancelSquarePromoShow = true;
  if (IsWanted()) _native->SetActive(false);
}

void UISkinUnlock::Describe(Fields& f) {
  f(NAMED(ProductId)).Operation<&UISkinUnlock::CALLBACK_BUTTON_OnUnlock>("CALLBACK_BUTTON_OnUnlock");
}

void UISkinUnlock::CALLBACK_BUTTON_OnUnlock() {
  // The callback takes a copy of the id and looks up the manager when the video ends, so it does
  // not need this button to exist by then.
  AdManager::ShowRV(
      [id = ProductId](bool wasWatched) {
        const Ref<SkinsManager> skins = SkinsManager::Instance();
        if (!wasWatched || !skins) return;
        if (skins->GetSkin(id))
          skins->UnlockSkin(id, AnalyticsController::RV_UnlockSkin, true);
        else
          Log::Write(LogType::Error, "There is no hole \"" + id + "\" to unlock");
      },
      AnalyticsController::RV_UnlockSkin);
}

void NativeAdsConfig::Describe(Fields& f) { f(NAMED(IsEnabled)); }

}  // namespace game

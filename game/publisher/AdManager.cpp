/*
 * Passes requests for full-screen adverts on to Brindle, unless a debug parameter has switched
 * them off; then the caller's callback, if there is one, is told true at once.
 */
#include "game/publisher/AdManager.h"

#include "game/system/AppSession.h"
#include "sdk/AdsManager.h"

namespace game {

// Without a session adverts stay on; it takes a session with ShowAds off to skip them.
static bool ShowAds() { return !AppSession::Instance() || AppSession::Instance()->DebugParameters.ShowAds; }

bool AdManager::IsAdShowing() {
  using sdk::AdsManager;
  return AdsManager::Interstitial.IsShowing() || AdsManager::RewardedVideo.IsShowing() ||
         AdsManager::RewardedInterstitialVideo.IsShowing() || AdsManager::AppOpen.IsShowing();
}

void AdManager::ShowFS(Brindle::Answer onComplete, std::string type) {
  if (ShowAds()) return Brindle::ShowInterstitial(std::move(onComplete), false, std::move(type));
  if (onComplete) onComplete(true);
}

void AdManager::ShowRV(Brindle::Answer onComplete, std::string type) {
  if (ShowAds()) return Brindle::ShowRewardedVideo(std::move(onComplete), std::move(type));
  if (onComplete) onComplete(true);
}

}  // namespace game

#include "game/publisher/BannerController.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/publisher/AdsService.h"
#include "sdk/BannerBackground.h"

namespace game {

void BannerController::Check(Ref<GameStateController> sender, GameStateLegacy previousState) {
  using enum GameStateLegacy;
  const GameStateLegacy now = sender->CurrentState();
  LogChannels::Debug.LogDebug(Format("GameStateLegacy Changed: {0} -> {1}", previousState, now));
  const auto ads = ServiceLocator::FindGlobal<AdsService>();
  if (!ads) return;
  if (now == Home || now == Map4XMap || now == LevelRewards) {
    LogChannels::Debug.LogDebug("BannerController: <color=red>Hiding Banner</color>");
    ads->HideBanner();
    Tell(false);
  } else if (now == Loading) {
    LogChannels::Debug.LogDebug("BannerController: <color=green>Showing Banner</color>");
    ads->ShowBanner();
    if (const Ref<sdk::BannerBackground> banner = FindFirst<sdk::BannerBackground>(); banner && banner->image)
      banner->image->catchesTouch = false;
    Tell(true);
  }
}

void BannerController::Tell(bool isActive) {
  m_isBannerActive = isActive;
  OnBannerShown.Raise(isActive);
}

}  // namespace game

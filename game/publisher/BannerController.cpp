/*
 * Turns changes of the game state into banner calls: three states hide the banner and Loading
 * shows it. Without an ads service a change is only logged, and m_isBannerActive keeps its value.
 */
#include "game/publisher/BannerController.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/publisher/AdsService.h"

namespace game {

Event<bool>& BannerController::OnBannerShown() {
  static PerRun<Event<bool>> s_event;
  return *s_event;
}

void BannerController::Check(Ref<GameStateController> sender, GameStateLegacy previousState) {
  using enum GameStateLegacy;
  const GameStateLegacy now = sender->CurrentState();
  LogChannels::Debug.LogDebug(Format("GameStateLegacy Changed: {0} -> {1}", previousState, now));
  const auto ads = ServiceLocator::FindGlobal<AdsService>();
  if (!ads) return;
  // A state named in neither branch leaves the banner alone, so one shown at Loading isn't touched
  // here until one of these three comes.
  if (now == Home || now == Map4XMap || now == LevelRewards) {
    LogChannels::Debug.LogDebug("BannerController: <color=red>Hiding Banner</color>");
    m_isBannerActive = false;
    ads->HideBanner();
  } else if (now == Loading) {
    LogChannels::Debug.LogDebug("BannerController: <color=green>Showing Banner</color>");
    m_isBannerActive = true;
    ads->ShowBanner();
  }
}

}  // namespace game

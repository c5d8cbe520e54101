#include "game/publisher/TakeABreakService.h"

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/Hole.h"
#include "game/match/BaseGameManager.h"
#include "game/publisher/BannerController.h"
#include "game/publisher/Brindle.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIService.h"

namespace game {

int64_t TakeABreakConfig::TargetAdLocationsCombined() const {
  int64_t all = 0;
  for (AdLocations location : TargetAdLocations) all |= int64_t(location);
  return all;
}

bool TakeABreakService::ShouldShowScreen(AdsService::InterstitialType type) const {
  using enum AdsService::InterstitialType;
  using enum TakeABreakConfig::AdLocations;
  return m_config->IsActive && m_config->CheckLocations(type == Halftime ? HalfTime : type == GameOver_Victory ? Win : Lose);
}

Task<> TakeABreakService::ShowScreenBeforeAdAsync(Token adCompleted) {
  const auto curtain = ServiceLocator::FindGlobal<IUITransitionService>();
  const UILayer layer = curtain && (curtain->IsShown() || curtain->IsTransitioning()) ? UILayer::Overlay : UILayer::Popups;
  const auto screen = co_await Quietly(Attach(m_uiService->OpenScreenAsync<TakeABreakScreen>(layer, m_lifetime), m_lifetime));
  if (!screen) co_return;
  if (co_await Quietly(Delay(m_config->ScreenDuration, Clock::Scaled, m_lifetime))) co_return;
  Start(CloseScreenAfterDelayAsync(*screen, TakeABreakConfig::ScreenCloseDelay, adCompleted));
}

Task<> TakeABreakService::CloseScreenAfterDelayAsync(Ref<IUIScreen> screen, float delay, Token adCompleted) {
  const CancelSource either{m_lifetime, adCompleted};
  (void)co_await Quietly(Delay(delay, Clock::Unscaled, either));
  if (screen && !Token(m_lifetime).IsCancelled()) m_uiService->CloseScreen(screen);
}

void TakeABreakScreen::OnOpenPreAnimation() {
  const auto ads = ServiceLocator::FindGlobal<AdsService>();
  m_restoreBannerOnClose = ads && ads->IsShowingBanner();
  if (ads) ads->HideBanner();
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  const Ref<Hole> hole = match ? match->CurrentHole() : Ref<Hole>();
  Brindle::TrackCustomEventWithContext("take_a_break_ad_screen_shown",
                                       {{"game_time_elapsed", match ? match->Session().TimeSinceStartOfTheGameInSeconds : -1},
                                        {"hole_size", hole ? hole->Level : -1},
                                        {"goal_percentage", match ? match->GoalPercentage() : 0.f}},
                                       "custom");
}

void TakeABreakScreen::OnClosePostAnimation() {
  const Ref<BannerController> banner = FindFirst<BannerController>();
  if (banner && !banner->IsBannerActive()) return;  // the player has come home meanwhile
  if (const auto ads = ServiceLocator::FindGlobal<AdsService>(); ads && m_restoreBannerOnClose) ads->ShowBanner();
}

}  // namespace game

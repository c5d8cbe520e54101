/*
 * Decides from the configuration whether an interstitial is announced, and shows the screen that
 * does it. The caller awaits ShowScreenBeforeAdAsync and may then start the advert, while a second
 * task closes the screen behind it. Cancelling m_lifetime in Dispose ends the waits of both.
 */
#include "game/publisher/TakeABreakService.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/publisher/TakeABreakScreen.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIService.h"

namespace game {

void TakeABreakConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(TargetAdLocations))(NAMED(ScreenDuration)); }

int64_t TakeABreakConfig::TargetAdLocationsCombined() const {
  int64_t all = 0;
  // The values are single bits: HalfTime and Lose give 1 | 4 = 5, and Win, 2, has no bit in common
  // with it.
  for (AdLocations location : TargetAdLocations) all |= int64_t(location);
  return all;
}

bool TakeABreakService::ShouldShowScreen(AdsService::InterstitialType type) const {
  using enum AdsService::InterstitialType;
  using enum TakeABreakConfig::AdLocations;
  // A type that is neither Halftime nor GameOver_Victory is looked up as Lose.
  return m_config->IsActive && m_config->CheckLocations(type == Halftime ? HalfTime : type == GameOver_Victory ? Win : Lose);
}

Task<> TakeABreakService::ShowScreenBeforeAdAsync(Token adCompleted) {
  const auto curtain = ServiceLocator::FindGlobal<IUITransitionService>();
  const UILayer layer = curtain && (curtain->IsShown() || curtain->IsTransitioning()) ? UILayer::Overlay : UILayer::Popups;
  const auto screen = co_await Quietly(Attach(m_uiService->OpenScreenAsync<TakeABreakScreen>(layer, m_lifetime), m_lifetime));
  if (!screen) co_return;
  if (co_await Quietly(Delay(m_config->ScreenDuration, Clock::Scaled, m_lifetime))) co_return;
  // Started, not awaited: otherwise the caller would get control back only after the screen had
  // closed.
  Start(CloseScreenAfterDelayAsync(*screen, TakeABreakConfig::ScreenCloseDelay, adCompleted));
}

Task<> TakeABreakService::CloseScreenAfterDelayAsync(Ref<IUIScreen> screen, float delay, Token adCompleted) {
  // Whichever comes first ends the wait: the delay, the advert's end or Dispose.
  const CancelSource either{m_lifetime, adCompleted};
  (void)co_await Quietly(Delay(delay, Clock::Unscaled, either));
  // An advert that ended early still leads to closing; after Dispose the UI service is left alone.
  if (screen && !Token(m_lifetime).IsCancelled()) m_uiService->CloseScreen(screen);
}

}  // namespace game

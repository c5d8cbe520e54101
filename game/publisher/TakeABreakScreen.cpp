/*
 * Clears the banner away while the screen is up and reports the state of the match when it opens.
 * Opening stores in m_restoreBannerOnClose whether a banner was showing, and closing reads it.
 */
#include "game/publisher/TakeABreakScreen.h"

#include "engine/base/Json.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/Referee.h"
#include "game/publisher/AdsService.h"
#include "game/publisher/BannerController.h"
#include "game/system/Brindle.h"

namespace game {

void TakeABreakScreen::OnOpenPreAnimation() {
  const auto ads = ServiceLocator::FindGlobal<AdsService>();
  // Has to be asked before HideBanner changes the answer.
  m_restoreBannerOnClose = ads && ads->IsShowingBanner();
  if (ads) ads->HideBanner();
  const Ref<Referee> match = Referee::Instance();
  const Ref<Hole> hole = match ? match->CurrentHole() : Ref<Hole>();
  // Without a match or a hole the event still goes out, with -1 for time and size and 0 for the
  // percentage.
  Brindle::TrackCustomEventWithContext("take_a_break_ad_screen_shown",
                                       {{"game_time_elapsed", match ? match->Session().TimeSinceStartOfTheGameInSeconds : -1},
                                        {"hole_size", hole ? hole->Level : -1},
                                        {"goal_percentage", match ? match->GoalPercentage() : 0.f}},
                                       "custom");
}

void TakeABreakScreen::OnClosePostAnimation() {
  const Ref<BannerController> banner = FindFirst<BannerController>();
  // With no controller in the scene, the remembered flag alone decides.
  if (banner && !banner->IsBannerActive()) return;  // the player has come home meanwhile
  if (const auto ads = ServiceLocator::FindGlobal<AdsService>(); ads && m_restoreBannerOnClose) ads->ShowBanner();
}

}  // namespace game

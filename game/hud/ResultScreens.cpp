#include "game/hud/ResultScreens.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/RefillableResourceService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hud/ContinueOfferScreen.h"
#include "game/hud/EndGameScreen.h"
#include "game/hud/GameOverScreens.h"
#include "game/hud/GameUIService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/InGameUIConfig.h"
#include "game/hud/RetryScreen.h"
#include "game/hud/StageProgressionEndGameScreens.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StarResultsService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UIService.h"

namespace game {

using Interstitial = std::optional<AdsService::InterstitialType>;

static Interstitial DueAdvert(EndGameResult result) {
  const auto ads = ServiceLocator::FindGlobal<AdsService>();
  return ads ? ads->ResolveInterstitialTypeOnGameEnd(result) : Interstitial();
}

static void GoHome(Interstitial advert) {
  if (const auto way = ServiceLocator::GetSceneService<GameUIService>()) way->ShowTransitionAndGoHome(advert);
}

static void PlayNext() {
  if (const auto state = ServiceLocator::FindGlobal<SimpleApplicationStateService>()) state->TryStartGame();
}

static void GoOn(Interstitial advert) {  // some levels follow without a way home, if there is energy for them
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  if (!levels || !levels->InstantPlay()) return GoHome(advert);
  const auto refillables = ServiceLocator::FindGlobal<RefillableResourceService>();
  if (!refillables || !refillables->TryGetEmptyRefillableCurrency()) return PlayNext();
  levels->DEBUG_ForceDisableInstantPlay(true);  // or home would ask for energy at once
  GoHome(advert);
}

static void OpenRetry(UIService& ui) {
  ui.CloseAllScreens();
  RetryScreenParams params;
  params.OnRetry = PlayNext;
  params.OnDecline = [] { GoOn({}); };
  ui.OpenScreen<RetryScreen>(std::move(params), UILayer::Popups);
}

static void OpenLost(UIService& ui, EndGameResult result) {
  const Interstitial advert = DueAdvert(result);
  if (ABTestLoader::GetRemoteConfig<InGameUIConfig>()->ShowRetryScreen) {
    if (!advert) return OpenRetry(ui);
    ServiceLocator::Global()->Get<AdsService>()->ShowInterstitial([ui = Ptr<UIService>(&ui)](bool) { OpenRetry(*ui); }, *advert);
    return;
  }
  const auto offers = ServiceLocator::FindGlobal<ContinueOfferService>();
  if (offers && offers->IsEnabledAndActive()) return GoOn(advert);  // its screen has told already
  ui.OpenScreen<StageProgressionEndGameFailedScreen>({{}, [advert] { GoOn(advert); }}, UILayer::Popups);
}

static void OpenWon(UIService& ui) {
  const Interstitial advert = DueAdvert(EndGameResult::Success);
  const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>();
  const Ptr<UnifyEndGameScreenConfig> unified = ABTestLoader::GetRemoteConfig<UnifyEndGameScreenConfig>();
  if (unified->IsActive && rewards)
    return ui.OpenScreen<EndGameScreen>({{},
                                         unified->DoubleRewardsButtonEnabled,
                                         rewards->CalculatePendingResources(),
                                         rewards->CalculatePendingLiveOpsTournamentResources(),
                                         [advert] { GoOn(advert); }},
                                        UILayer::Popups);
  const StageProgressionEndGameParams params{{}, [advert] { GoHome(advert); }};
  if (ABTestLoader::GetRemoteConfig<StarResultsGlobalConfig>()->IsActive)
    ui.OpenScreen<StageProgressionEndGameSucceedScreen_Stars>(params, UILayer::Popups);
  else
    ui.OpenScreen<StageProgressionEndGameSucceedScreen>(params, UILayer::Popups);
}

void ResultScreens::OpenAfterLevel(EndGameResult result) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (!ui || result == EndGameResult::Undefined) return;
  result == EndGameResult::Success ? OpenWon(*ui) : OpenLost(*ui, result);
}

void ResultScreens::OpenAfterSpecialMatch(EndGameResult result, const GameSessionService& session) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (!ui || result == EndGameResult::Undefined) return;
  if (ui->IsScreenOpen<ContinueOfferScreen>()) ui->CloseScreen<ContinueOfferScreen>();
  const int rank = session.CurrentHole ? std::max(0, session.CurrentHole->Position - 1) : 0;
  ui->OpenScreen<GameOverSpecialMapScreen>({{}, result, rank, int(session.CurrentHoles.size()), {}, 0, session.CurrentHoles},
                                           UILayer::Popups);
}

}  // namespace game

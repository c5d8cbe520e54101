/*
 * Brings the home up and leads from it into a match. StartUp installs the services, loads and
 * opens the screens, lets each event set up its view, and then lifts the clouds of the transition.
 * The play button's way runs through ShowPregamePopupsAndPlayAsync, which waits for animations and
 * prizes, may make an offer or show boosters, and then plays. The ways to play found here end in
 * PlayOther, which leaves the start to SimpleApplicationStateService. Waits hang on Lifetime, so
 * they end when the home goes away.
 */
#include "game/home/HomeManager.h"

#include <algorithm>

#include "engine/base/Raised.h"
#include "engine/base/Time.h"
#include "game/core/Forced.h"
#include "game/core/LogChannels.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/CurrencyBar.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/home/HomeNavigationManager.h"
#include "game/home/HomeScreen.h"
#include "game/home/HomeUIService.h"
#include "game/home/LevelRewardScreen.h"
#include "game/home/NewHomeV235.h"
#include "game/home/PlayerAttackScreens.h"
#include "game/home/RvForSpecialPopups.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/MapManager.h"
#include "game/liveops/HoleEscapeScreen.h"
#include "game/liveops/LevelRaceService.h"
#include "game/liveops/LiveOpsMainMenuAnimation.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/meta/BoostersService.h"
#include "game/meta/LootLairService.h"
#include "game/meta/RankManager.h"
#include "game/player/PlayerData.h"
#include "game/publisher/AdManager.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/SessionService.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace game {

Task<> HomeManager::StartUp() {
  LogChannels::Debug.LogTimedDebug("HomeManager: Start_0");
  const Token life = Lifetime();
  // Has to come first: the scene services asked for below are there only once they have been
  // installed.
  m_servicesInstaller->InstallServices();
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  if (const auto session = ServiceLocator::FindGlobal<SessionService>()) ++session->HomeSceneViewsThisSession;

  const Ptr<UIService> ui = services->Get<UIService>();
  // Loads the screen without opening it. It opens further down, when counters, footer and scene
  // are in place, so that it doesn't appear half built.
  co_await ui->LoadScreenAsync<HomeScreen>(UILayer::Default, life);
  const Ptr<HomeUIService> home = ServiceLocator::GetSceneService<HomeUIService>();
  Guard("the home's counters",
        [&] { ServiceLocator::GetSceneService<CurrencyBarUIService>()->InstantiateHUD(ui->UIRoot->GetLayerRoot(UILayer::HUD)); });
  Guard("the home's footer", [&] { home->InstantiateHUD(); });
  const auto escapes = ServiceLocator::FindGlobal<HoleEscapeService>();
  // Only loaded here, and only when it is due; opening it is left to others.
  if (escapes && escapes->ShouldTrigger()) co_await ui->LoadScreenAsync<HoleEscapeScreen>(UILayer::Popups, life);
  co_await ServiceLocator::GetSceneService<NewHomeV235_Service>()->InitHomeSceneIfNeededAsync(life);
  const Ref<HomeScreen> homeScreen = co_await ui->OpenScreenAsync<HomeScreen>(UILayer::Default, life);
  // The screen the player will see first: the rewards if they open, otherwise home itself. The
  // wait below is for this one alone.
  Ref<IUIScreen> first = homeScreen;
  if (const Ref<IUIScreen> rewards = co_await TryOpenLevelRewardsScreenAsync()) first = rewards;
  // A screen destroyed in the meantime makes the Ref empty, and then the wait ends instead of
  // going on for ever.
  co_await Until([&] { return !first || (first->IsReady() && home->UICanvasContent()); }, life);
  services->Get<SimpleApplicationStateService>()->SetState(ApplicationState::Home);
  Guard("the level chest at home", [&] {
    const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
    if (!chests || !chests->LevelChest()) return;
    // The chest gets its widget before InitHomeView, which would otherwise set up a view without
    // one.
    chests->LevelChest()->SetWidget(homeScreen->object->GetBelow<IChestRewardsWidget>(true));
    chests->InitHomeView();
  });
  Guard("the escapes at home", [&] {
    if (escapes) escapes->InitHomeView();
  });
  Guard("the level race at home", [&] {
    Ptr<LevelRaceService> race;
    if (!ServiceLocator::TryGetSceneService(race)) return;
    // Started and not awaited: this lambda is no coroutine, and home doesn't wait for the race's
    // view.
    game::Start(race->InitHomeView());
    race->CountKeptResult();
  });

  // Awaited while the clouds are still closed, so that the player doesn't watch this scene being
  // set up.
  if (const auto lair = ServiceLocator::FindGlobal<LootLairService>()) co_await lair->InitLootLairSceneIfNeeded(life);

  const Ptr<IUITransitionService> clouds = services->Get<IUITransitionService>();
  const auto open = [clouds] {
    // The report that the game can be played goes out from the callback of Hide. If the clouds
    // aren't shown, neither happens.
    if (clouds->IsShown()) clouds->Hide([] { Brindle::OnGameInteractable(); }, TransitionReason::Home);
  };
  // The next match begins by itself: home would only flash up.
  const bool isInstantPlay = Make<InstantPlayConditionalTriggerStrategy>(nullptr)->ShouldTrigger();
  // Holds only when home itself is the current screen. With a reward screen in front there is
  // something to see, and the clouds open as usual.
  const bool isPassingThrough = isInstantPlay && ui->CurrentScreen && ui->CurrentScreen.As<HomeScreen>();
  if (!isPassingThrough) open();
  if (const auto quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>())
    quality->ChangeFrameRateMode(FrameRateMode::AppInMenus);
  if (const Ref<RankManager> ranks = FindFirst<RankManager>(); ranks && ranks->XpReward > 0) AdManager::ShowRater();
  AdManager::ShowGDPRBanner();
  AnalyticsController::MainView();
  OptimizationCustomEventTrackerWrapper::StartView(OptimizationCustomEventTrackerWrapper::MAIN_MENU_VIEW);
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Menu, "Home");
  // Set before the event, so that listeners already read true. Whoever comes later can look at the
  // flag, since the event isn't raised again here.
  IsInitialized = true;
  OnInitialized.Raise();
  LogChannels::Debug.LogTimedDebug("HomeManager: Start_1");
  if (!isPassingThrough) co_return;
  const auto state = services->Get<SimpleApplicationStateService>();
  // The clouds stay closed for at most one second: from 10.0 the wait ends at 11.0. If no match is
  // starting by then, they open after all and the player isn't left in front of them.
  const double latest = Time::now + 1;  // unless something comes in its way
  co_await Until([&] { return state->IsStartingGame() || Time::now > latest; }, life);
  if (!state->IsStartingGame()) open();
}

Task<Ref<IUIScreen>> HomeManager::TryOpenLevelRewardsScreenAsync() {
  // An empty Ref means there is nothing to show, and StartUp keeps the home screen as its first
  // one.
  if (!LevelRewardScreen::ShouldShow()) co_return Ref<IUIScreen>();
  LevelRewardScreenParams params;
  params.InitFromManagers();
  const Ptr<UIService> ui = ServiceLocator::Global()->Get<UIService>();
  // The first kind that applies wins. The combined kind has to be asked before Stars and
  // PlayerAttack, or it would be passed over whenever one of those applies as well.
  const Type& kind = LevelRewardScreen_Stars_PlayerAttack::ShouldShow() ? TypeOf<LevelRewardScreen_Stars_PlayerAttack>()
                     : LevelRewardScreen_Stars::ShouldShow()            ? TypeOf<LevelRewardScreen_Stars>()
                     : LevelRewardScreen_PlayerAttack::ShouldShow()     ? TypeOf<LevelRewardScreen_PlayerAttack>()
                                                                        : TypeOf<LevelRewardScreen>();
  co_return co_await ui->OpenScreenAsync(kind, UIService::With(params), UILayer::Popups, Lifetime());
}

void HomeManager::OnDestroyNotQuitting() {
  // The counterpart to InitLootLairSceneIfNeeded in StartUp.
  if (const auto lair = ServiceLocator::FindGlobal<LootLairService>()) lair->CleanLootLair();
  AnalyticsController::ResetHomeWidgetTracking();
}

// ---- Into the match

Task<> HomeManager::ShowPregamePopupsAndPlayAsync(bool checkForSpecialModesAndMaps) {
  if (m_isShowingPregamePopups) co_return;
  // Keeps the flag up for the whole coroutine and lowers it on every way out, the early returns
  // included. A second tap during one of the waits therefore ends at the line above.
  const Raised raised(m_isShowingPregamePopups);
  const Ptr<UIService> ui = ServiceLocator::Global()->Get<UIService>();
  // A popup has to be open to count; one that is merely loaded doesn't cover home. A screen still
  // on its way in does count, as it would soon lie over whatever is shown now.
  const auto isCovered = [ui] {
    const std::vector<Ref<IUIScreen>> popups = ui->GetScreensInLayer(UILayer::Popups);
    return ui->IsAScreenOpening() || std::any_of(popups.begin(), popups.end(), [](const auto& popup) { return popup->IsOpen(); });
  };
  if (isCovered()) {
    LogChannels::UI.LogWarning(
        "ShowPregamePopupsAndPlayAsync: There are already popups showing, skipping pregame popups to avoid conflicts.");
    co_return;
  }
  const Ref<LiveOpsMainMenuAnimation> counting = FindFirst<LiveOpsMainMenuAnimation>();  // what the last match brought in
  if (counting) {
    // Quietly answers true when the wait was cancelled, and then nothing may follow, because home
    // is gone. The wait also ends if the animation is destroyed; that is logged below, but the way
    // to the match goes on.
    if (co_await Quietly(Until([counting] { return !counting || !counting->IsActiveAndEnabled(); }, Lifetime())))
      co_return LogChannels::UI.LogError(
          "ShowPregamePopupsAndPlayAsync: LiveOpsAnimation wait was canceled due to HomeManager destruction.");
    if (!counting)
      LogChannels::UI.LogError("ShowPregamePopupsAndPlayAsync: LiveOpsAnimation was destroyed while waiting for it to finish.");
  }
  if (const Ref<HomeNavigationManager> waiting = FindFirst<HomeNavigationManager>()) {
    const Token life = Lifetime();
    // The result isn't looked at. If home went away during the prizes, the next wait ends on the
    // same token and leaves the method.
    co_await Quietly(waiting->ShowPrizesAsync());
    // Closed popups alone aren't enough: gains still flying to the counters would be covered by
    // the next popup. CurrentScreen is part of the test because the line after the wait uses it
    // unchecked.
    const auto isFree = [ui, isCovered] { return ui->CurrentScreen && !isCovered() && !CurrencyBarUIService::AreGainsFlying(); };
    if (co_await Quietly(Until(isFree, life))) co_return;
    if (!ui->CurrentScreen.As<HomeScreen>()) co_return;  // meanwhile he has gone to the store or to his holes
  }
  if (checkForSpecialModesAndMaps) {
    // Both offers answer through OnOfferAnswered, which starts the match. This method therefore
    // returns when an offer closes and doesn't play a second time.
    const RvForSpecialPopupParams params{{}, [this](const RewardedVideoBasedPopupCallbackInfo& answer) { OnOfferAnswered(answer); }};
    Ptr<RvForSpecialModeService> modes;
    Ptr<RvForSpecialMapService> maps;
    const auto forced = ForcedConditions::ForceHomePlayPopup;
    const bool isForced = forced != ForcedConditions::HomeForcedPopupType::None;
    if (isForced) LogChannels::UI.LogDebug("HomeScreen - OnClickPlay - FORCE_HOME_PLAY_POPUP");
    // A forced popup skips the services' own tests. Forced to SpecialMode, this branch is taken;
    // forced to anything else, the next one. Unforced, the mode is asked before the map, so there
    // is one offer at most.
    if (isForced ? forced == ForcedConditions::HomeForcedPopupType::SpecialMode
                 : ServiceLocator::TryGetSceneService(modes) && modes->ShouldShow())
      co_return co_await ui->OpenScreenAndWaitForCloseAsync<RvForSpecialModePopup>(params, UILayer::Popups);
    if (isForced || (ServiceLocator::TryGetSceneService(maps) && maps->ShouldShow()))
      co_return co_await ui->OpenScreenAndWaitForCloseAsync<RvForSpecialMapPopup>(params, UILayer::Popups);
  }
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  if (!boosters || !boosters->PreGameActive()) co_return Play();
  // Play is handed over as a callback, so it is the boosters' popup that decides when the match
  // begins.
  co_await boosters->TryShowPregamePopupAsync([this] { Play(); });
}

// A video watched to its end gives the offered match. Without pregame boosters, every other answer
// gives the usual one. With them, a skip goes on to the boosters' popup, and a failed video starts
// nothing. In both of these last cases hideAction then puts the offer away.
void HomeManager::OnOfferAnswered(const RewardedVideoBasedPopupCallbackInfo& answer) {
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  if (answer.rewardedVideoSuccess && !answer.skip) return PlayOther(answer.Match);
  if (!boosters || !boosters->PreGameActive()) return Play();
  if (answer.skip) Start(boosters->TryShowPregamePopupAsync([this] { Play(); }));
  if (answer.hideAction) answer.hideAction();
}

// An empty request stands for the usual match.
void HomeManager::Play() { PlayOther({}); }

void HomeManager::PlayOther(MatchRequest match) {
  // Without the service nothing happens. TryStartGame takes the request over, and match must not
  // be read after the move.
  if (const auto state = ServiceLocator::FindGlobal<SimpleApplicationStateService>()) state->TryStartGame(std::move(match));
}

void HomeManager::BonusPlayButtonClick() { PlayOther({.Mode = GameModeManager::Instance()->GetMode(GameMode::Event)}); }

void HomeManager::OnChangeGameMode() {
  PlayerData& player = *PlayerData::Instance();
  // Kept as the name of the enum value and not its number, so renaming a mode also affects what
  // players have saved.
  player.LastMode = EnumName(GameModeManager::Instance()->CurrentGameMode());
  player.SaveData();
}

void HomeManager::OnChangeSkin() { PlayerData::Instance()->SaveData(); }

void HideForSeasonalThemes::Describe(Fields& f) { f(NAMED(m_seasonalThemesToHideFor)); }

// Looked at once, at the start. A theme that isn't in the list leaves the object as it was.
void HideForSeasonalThemes::OnStarted() {
  const auto theme = ABTestLoader::GetRemoteConfig<SeasonalThemeConfig>()->SeasonalTheme;
  const auto& hidden = m_seasonalThemesToHideFor;
  if (std::find(hidden.begin(), hidden.end(), theme) != hidden.end()) object->SetActive(false);
}

void HomeManager::Describe(Fields& fields) {
  // The strings are the names by which these methods are reached from outside the code, so they
  // must stay the same when a method is renamed.
  fields(NAMED(m_servicesInstaller)).Operation<&HomeManager::Play>("Play");
  fields.Operation<&HomeManager::BonusPlayButtonClick>("BonusPlayButtonClick")
      .Operation<&HomeManager::OnChangeGameMode>("OnChangeGameMode");
}

}  // namespace game

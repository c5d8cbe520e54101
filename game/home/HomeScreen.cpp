/*
 * Runs the home screen: it sets up the saga map, the diorama preview and the widgets, plays the
 * step to a newly unlocked level and starts matches from its buttons. OnInitialize builds what
 * lasts as long as the screen, while OnGetFocus and OnLoseFocus add and remove what belongs to its
 * time in front. The unlock animation is launched through a trigger strategy, and a pair of flags
 * keeps it from running twice and tells the waiting task when it is over. The play button goes by
 * way of the pregame popups, the rewarded one straight to a match request of its own.
 */
#include "game/home/HomeScreen.h"

#include <algorithm>

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/ProgressCheats.h"
#include "game/economy/BoostersConfig.h"
#include "game/economy/RVButton.h"
#include "game/economy/RefillableResourceService.h"
#include "game/feel/HapticFeedback.h"
#include "game/home/Diorama.h"
#include "game/home/HomeManager.h"
#include "game/home/HomeUIService.h"
#include "game/home/HomeViews.h"
#include "game/home/NewHomeV235.h"
#include "game/home/PregamePopup.h"
#include "game/home/SagaMap.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/liveops/HomeScreenWidget.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/match/StageProgressionController.h"
#include "game/meta/LootLairSettings.h"
#include "game/player/GameData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/NativeAdvController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/GameStateController.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/system/SessionService.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIService.h"
#include "game/ui/UiConfigs.h"

namespace game {

// Blocking and freeing the UI must use the same name, so both take it from here.
static constexpr const char* AnimationBlock = "Level Unlocked Animation";

void HomeScreen::Describe(Fields& f) {
  f(NAMED(m_boostPlayRVButton))(NAMED(m_boostPlayRVButtonContent))(NAMED(m_playButtonAnimator))(NAMED(m_stageProgressionMainMenuView));
  f(NAMED(m_sagaMapInitializer))(NAMED(m_homeScreenDifficulty))(NAMED(m_dioramaPreviewer))(NAMED(m_screenBackground));
  f(NAMED(m_screenContent))(NAMED(m_debugRoot))(NAMED(m_debugPanel))(NAMED(m_debugPreviousLevelButton))(NAMED(m_debugNextLevelButton));
  UIScreen::Describe(f);
}

void HomeScreen::OnInitialize() {
  // The map has to exist before the level is chosen, because IsLevelUnlockAnimationNeeded says no
  // without m_sagaMap.
  if (m_sagaMapInitializer && m_sagaMapInitializer->TryInstantiateSagaMap(m_sagaMap)) {
    int level = GameData::CurrentLevelIndex();
    if (IsLevelUnlockAnimationNeeded()) {  // it moves on from the level just played
      m_playButtonAnimator->object->SetActive(false);
      // With the current index at 7 the map is set up at 6, and the animation makes the step to 7.
      // Until then the play button stays hidden.
      --level;
    }
    m_sagaMap->Initialize(level);
    m_sagaMap->LevelUnlockedAnimationFinished.Add(this, &HomeScreen::OnLevelUnlockAnimationFinished);
  }
  SetupDioramaPreview();
  Ptr<HomeUIService> home;
  if (ServiceLocator::TryGetSceneService(home)) {
    home->ScreenBackground = m_screenBackground;
    home->ScreenContent = m_screenContent;
    home->ScreenDebugContent = m_debugRoot;
  }
  if (m_boostPlayRVButton) {
    m_boostPlayRVButton->HandleSkipItInventoryTransactionBeforeRVCallback(true);
    // Whoever has no energy is asked before he has paid.
    m_boostPlayRVButton->SetupConditions([] { return RefillableResourcePrecondition::CheckConditionsMet({}); });
  }
  // Gathers the widgets that are there already; later ones come by signal. One that comes both
  // ways is caught by the check in OnWidgetInstantiated.
  m_widgets = object->GetAllBelow<HomeScreenWidget>(true);
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) {
    signals->ObserveSignal<WidgetInstantiatedSignal>(this, &HomeScreen::OnWidgetInstantiated);
    signals->ObserveSignal<WidgetDestroyedSignal>(this, &HomeScreen::OnWidgetDestroyed);
  }
}

void HomeScreen::OnFinalize() {
  const auto signals = ServiceLocator::FindGlobal<SignalService>();
  if (!signals) return;
  signals->RemoveSignalObserver<WidgetInstantiatedSignal>(this, &HomeScreen::OnWidgetInstantiated);
  signals->RemoveSignalObserver<WidgetDestroyedSignal>(this, &HomeScreen::OnWidgetDestroyed);
}

// Null and widgets already listed are passed over, so that UpdateContent refreshes each of them
// once.
void HomeScreen::OnWidgetInstantiated(const WidgetInstantiatedSignal& signal) {
  if (signal.Widget && std::find(m_widgets.begin(), m_widgets.end(), signal.Widget) == m_widgets.end()) m_widgets.push_back(signal.Widget);
}
void HomeScreen::OnWidgetDestroyed(const WidgetDestroyedSignal& signal) { std::erase(m_widgets, signal.Widget); }

void HomeScreen::SetupDioramaPreview() {
  // A previewer that was not set on the screen is looked for in the scene; without one there is
  // nothing to show or hide.
  if (!m_dioramaPreviewer) m_dioramaPreviewer = FindFirst<DioramaPreviewer>(true);
  if (!m_dioramaPreviewer) return;
  const auto map = ABTestLoader::GetRemoteConfig<SagaMapConfig>();
  const bool isCovered =
      ABTestLoader::GetRemoteConfig<UIArtStyleConfig>()->HomeScreenV235 || ABTestLoader::GetRemoteConfig<LootLairConfig>()->IsActive;
  const bool isInTheWay = map->Layout == SagaMapLayout::VerticalFixed;  // the road winds through its place
  // Without an active map the preview shows unless it is covered. With an active map it also needs
  // ShowMapPreview and a layout other than VerticalFixed: ShowMapPreview with VerticalFixed still
  // hides it.
  const bool isShown = !isCovered && (!map->Active || (map->ShowMapPreview && !isInTheWay));
  m_dioramaPreviewer->object->SetActive(isShown);
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  const Ref<LevelConfig> level = levels ? levels->CurrentLevel() : Ref<LevelConfig>();
  // A hidden preview is not built. With no current level the object is switched on but gets no new
  // diorama.
  if (isShown && level) m_dioramaPreviewer->InstantiateDioramaPreview(level->MapParameters(), MapPreviewType::SagaMap);
}

// Runs each time the screen comes to the front, not once per screen. The handlers added here are
// taken off in OnLoseFocus; keep the two in step, or they would pile up with each return.
void HomeScreen::OnGetFocus() {
  GameStateController::SetState(GameStateLegacy::Home);
  if (m_boostPlayRVButton) {
    m_boostPlayRVButton->OnRVButtonClicked.Add(this, &HomeScreen::OnBoostPlayClicked);
    m_boostPlayRVButton->OnRVCompleted.Add(this, &HomeScreen::OnBoostPlayCompleted);
  }
  UpdateContent();
  if (const auto advert = FindFirst<NativeAdvController>()) advert->TryShow(0, false);
  for (const Ref<HomeScreenDifficulty>& difficulty : FindAll<HomeScreenDifficulty>()) difficulty->UpdateView();  // also the sky's
  // Counts each focus, so coming back from a popup that took it counts as another view.
  if (const auto session = ServiceLocator::FindGlobal<SessionService>()) ++session->HomeScreenViewsThisSession;
  ShowLevelStepper();
}

void HomeScreen::ShowLevelStepper() {
  if (!m_debugPanel) return;
  const bool isShown = CheatDebugPanel::IsDebugPanelActive();
  m_debugPanel->SetActive(isShown);
  if (!isShown) return;
  // At index 0 there is no level before, so the button is off and cannot ask StepLevel for -1.
  m_debugPreviousLevelButton->interactable = GameData::CurrentLevelIndex() > 0;
  m_debugPreviousLevelButton->clicked.Add(this, &HomeScreen::DEBUG_OnPreviousLevelClick);
  m_debugNextLevelButton->clicked.Add(this, &HomeScreen::DEBUG_OnNextLevelClick);
}

static void StepLevel(int by) { CheatDebugPanelFoldout_Progress::ForceCurrentLevel(GameData::CurrentLevelIndex() + by); }
void HomeScreen::DEBUG_OnPreviousLevelClick() { StepLevel(-1); }
void HomeScreen::DEBUG_OnNextLevelClick() { StepLevel(1); }

void HomeScreen::OnLoseFocus() {
  if (const auto advert = FindFirst<NativeAdvController>()) advert->Hide();
  // Taken off whether or not the stepper was shown. This has to stay above the return below, which
  // leaves early when there is no rewarded button.
  for (const Ref<Button>& button : {m_debugPreviousLevelButton, m_debugNextLevelButton})
    if (button) button->clicked.RemoveAll(this);
  if (!m_boostPlayRVButton) return;
  m_boostPlayRVButton->OnRVButtonClicked.RemoveAll(this);
  m_boostPlayRVButton->OnRVCompleted.RemoveAll(this);
}

void HomeScreen::UpdateContent() {
  if (m_boostPlayRVButtonContent) m_boostPlayRVButtonContent->SetActive(true);
  // Walks over a copy, because a refresh may create or destroy widgets, and their signals change
  // m_widgets during the walk.
  for (const Ref<HomeScreenWidget>& widget : std::vector(m_widgets))
    if (widget) widget->RefreshState();
}

// Sent at the click, before it is known whether the video will be watched to its end.
void HomeScreen::OnBoostPlayClicked(RVButton&) { PregameAnalytics::SendPlayPressed(PregameAnalytics::PregameSourceType::saga_map); }

// A video that fails starts nothing. After a success the match is asked for directly, without the
// pregame popups, and the request carries the button's ticket for giving the price back.
void HomeScreen::OnBoostPlayCompleted(RVButton& button, bool success) {
  if (!success) return;
  HomeManager::Instance()->PlayOther({.GiveBackPrice = button.GiveBackTicket(), .StartsBigger = true});
  OptimizationCustomEventTrackerWrapper::TrackNewItem("bigger", "start_bigger", "powerup");
}

// Brings what depends on the current level back in step without opening the screen anew. The map
// goes straight to the current index here, without the step back that OnInitialize makes for the
// animation.
void HomeScreen::DEBUG_Refresh() {
  SetupDioramaPreview();
  Ptr<NewHomeV235_Service> scenes;
  if (ServiceLocator::TryGetSceneService(scenes)) Start(scenes->SetupForLevelAsync(GameData::CurrentLevelIndex(), Lifetime()));
  if (m_stageProgressionMainMenuView) m_stageProgressionMainMenuView->UpdateView();
  if (m_sagaMap) m_sagaMap->Initialize(GameData::CurrentLevelIndex());
  for (const Ref<HomeScreenDifficulty>& difficulty : FindAll<HomeScreenDifficulty>()) difficulty->UpdateView();
  if (m_debugPreviousLevelButton) m_debugPreviousLevelButton->interactable = GameData::CurrentLevelIndex() > 0;
  for (const Ref<HomePlayButton>& button : object->GetAllBelow<HomePlayButton>(true)) button->SetLevel(GameData::CurrentLevelIndex());
}

// ---- The map moves on

bool HomeScreen::IsLevelUnlockAnimationNeeded() const {
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  return m_sagaMap && !m_wasLevelUnlockAnimationLaunched && stages && stages->LastGameStats->IsLevelCompleted();
}

// Asks again whether it is needed, since the answer given to the queue may be out of date by the
// time its turn comes.
Task<> HomeScreen::LaunchLevelUnlockAnimationAsync() {
  if (!IsLevelUnlockAnimationNeeded()) co_return;
  // Both flags are set before the map is started. If the map reported its end at once, clearing
  // the finished flag afterwards would wipe that out and the wait below would go on.
  m_levelUnlockAnimationFinished = false;
  m_wasLevelUnlockAnimationLaunched = true;
  ServiceLocator::Global()->Get<UIService>()->BlockUI(true, AnimationBlock);
  m_sagaMap->LaunchLevelUnlockedAnimation();
  co_await Quietly(Until([this] { return m_levelUnlockAnimationFinished; }, Lifetime()));
}

void HomeScreen::OnLevelUnlockAnimationFinished() {
  m_playButtonAnimator->ForceShow();
  ServiceLocator::Global()->Get<UIService>()->BlockUI(false, AnimationBlock);
  // This ends the wait in LaunchLevelUnlockAnimationAsync, and the queue can go on.
  m_levelUnlockAnimationFinished = true;
}

void HomeScreen::OnOpenPreAnimation() {
  // Goes on only when the animation was launched and has not reported its end. The play button is
  // then shown without it, and the finished flag ends the wait.
  if (!m_wasLevelUnlockAnimationLaunched || m_levelUnlockAnimationFinished) return;
  m_playButtonAnimator->object->SetActive(true);
  m_playButtonAnimator->ForceShow();
  m_levelUnlockAnimationFinished = true;
  LogChannels::UI.LogDebug("<color=cyan>FORCE SHOW PLAY BUTTON</color>");
}

// Looked up at each call, so the strategies hold no screen of their own and simply have nothing to
// do while none is loaded.
static Ref<HomeScreen> Loaded() {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  return ui ? ui->GetScreen<HomeScreen>() : Ref<HomeScreen>();
}

bool HomeScreen::LevelUnlockAnimationTriggerStrategy::ShouldTrigger() const {
  const Ref<HomeScreen> home = Loaded();
  return home && home->IsLevelUnlockAnimationNeeded();
}

Task<> HomeScreen::LevelUnlockAnimationTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  // The token ends the wait from the queue's side, the screen's lifetime from its own.
  if (const Ref<HomeScreen> home = Loaded()) co_await Quietly(Attach(home->LaunchLevelUnlockAnimationAsync(), std::move(token)));
}

// ---- Playing

void HomePlayButton::Describe(Fields& f) {
  f(NAMED(m_playButton))(NAMED(m_playButtonText))(NAMED(m_controlTextKey))(NAMED(m_noSagaMapTextKey));
}

void HomePlayButton::OnStarted() {
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  // The levels service has the first word on the level; the saved game data stands in when there
  // is none.
  if (m_playButtonText) SetLevel(levels ? levels->CurrentLevelIndex() : GameData::CurrentLevelIndex());
}

void HomePlayButton::SetLevel(int levelIndex) {
  const bool hasMap = ABTestLoader::GetRemoteConfig<SagaMapConfig>()->Active;
  // Levels are counted from 0 inside and from 1 for the player: index 0 reads as 1. The text key
  // depends on whether there is a map.
  m_playButtonText->Show(hasMap ? m_controlTextKey : m_noSagaMapTextKey, {NumberFormattingUtils::FormatNumber(levelIndex + 1, 0, false)});
}

// The popup is closed first, because ShowPregamePopupsAndPlayAsync is dropped while something else
// is open. It is passed by value and nothing of the button is used, so closing the popup the
// button sits in takes nothing away from this task.
static Task<> CloseAndPlay(Ref<IUIScreen> popup) {
  if (popup) co_await Quietly(ServiceLocator::Global()->Get<UIService>()->CloseScreenAsync(std::move(popup)));
  if (const Ref<HomeManager> home = HomeManager::Instance()) co_await home->ShowPregamePopupsAndPlayAsync(true);
}

void HomePlayButton::OnClickPlay() {
  using Locations = AnalyticsController::GameStartLocations;
  // The same button serves on the home screen and inside popups; a popup above it tells the two
  // apart for the analytics. The location is set before the match can start.
  const Ref<UIPopup> popup = object->GetAbove<UIPopup>();
  AnalyticsController::GameStartLocation = popup ? Locations::LiveOpsScreen : Locations::SagaMap;
  HapticFeedback::OnButtonPressed();
  Start(CloseAndPlay(popup));
}

// True is only a wish: the button stays hidden while PreGameActive is set, or while Active and
// HideStartBig are both set. HideStartBig without Active hides nothing.
void BoostPlayRVButton::SetActive(bool active) {
  const auto boosters = ABTestLoader::GetRemoteConfig<BoostersConfig>();
  object->SetActive(active && !boosters->PreGameActive && !(boosters->Active && boosters->HideStartBig));
}

}  // namespace game

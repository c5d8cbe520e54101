/*
 * Queues the popups, animations and self-starting matches that wait for the player at home and
 * plays them in turn. OnCreated fills the queue in a fixed order, and a launch needs both a home
 * that has started up and its screen in front. HomeScreenTriggersSequence decides how many may
 * still come in this visit, keeps the ids of the others in the session service, and waits for a
 * quiet home before each one. ShowPrizesAsync works beside the queue for prizes that are due, and
 * watches the queue so that the two do not show the same one together.
 */
#include "game/home/HomeNavigationManager.h"

#include <algorithm>

#include "engine/device/Preferences.h"
#include "game/core/Forced.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/DailyRewardsService.h"
#include "game/economy/Map4XCompensation.h"
#include "game/economy/MissedRewards.h"
#include "game/economy/PremiumOfferService.h"
#include "game/home/DebugTriggerStrategy.h"
#include "game/home/HomeManager.h"
#include "game/home/HomeScreen.h"
#include "game/home/SurveyPopup.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/liveops/HoleEscapePopups.h"
#include "game/liveops/LevelRaceService.h"
#include "game/liveops/LiveOpsEventPopup.h"
#include "game/liveops/LiveOpsMainMenuAnimation.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/match/StageProgressionController.h"
#include "game/meta/BoosterPopups.h"
#include "game/meta/BoostersService.h"
#include "game/meta/LootLairService.h"
#include "game/meta/RevengeService.h"
#include "game/meta/UISkinNotification.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/system/SessionService.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIService.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

// Without a UI service, or with another kind of screen in front, the answer is no.
static bool IsHomeInFront() {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  return ui && ui->CurrentScreen && ui->CurrentScreen.As<HomeScreen>();
}

// The clouds let nobody touch anything, and the touch comes back when they are gone: whatever moves before would be open to it.
static bool AreCloudsGone() {
  // With no transition service there are no clouds to wait for, which counts as gone.
  const auto clouds = ServiceLocator::FindGlobal<IUITransitionService>();
  return !clouds || !clouds->IsTransitioning();
}

// Nothing comes in the way of what the player has just opened, nor of a match that begins behind the clouds.
static bool IsHomeIdle() {
  const auto state = ServiceLocator::FindGlobal<SimpleApplicationStateService>();
  // IsHomeInFront has to be asked first: it is false without a UI service, so the Get behind it
  // runs only when there is one. A missing application state service counts as no match starting.
  return IsHomeInFront() && !ServiceLocator::Global()->Get<UIService>()->IsAScreenOpening() && !(state && state->IsStartingGame());
}

// Each prize is seen until its coins have landed.
static bool IsHomeFree() { return IsHomeIdle() && !CurrencyBarUIService::AreGainsFlying(); }

// ---- The queue

void HomeScreenTriggersSequence::PopulateTriggersQueue(bool isArrival) {
  const auto config = ABTestLoader::GetRemoteConfig<HomeScreenConfig>();
  const auto session = ServiceLocator::FindGlobal<SessionService>();
  // Reset on each call, since an earlier one may have left a limit here. The uncapped way out
  // below leaves it at -1.
  MaxPostponableTriggersPerLaunch = -1;
  // The cap needs the session, because the ids held back are kept there for later visits. When it
  // is lifted, switched off, negative or without a session, the base is asked to leave out the
  // postponed ones, and the ids in the session stay as they are.
  if (!m_isCapped || !config->EnableFrictionReductionFeatures || config->MaxTriggeredPopupsPerVisit < 0 || !session)
    return ConditionalTriggersSequence::PopulateTriggersQueue(false);
  // A configured 0 gives 0 on arrival and 1 afterwards; a configured 3 gives 3 both times.
  const int cap = std::max(config->MaxTriggeredPopupsPerVisit, isArrival ? 0 : 1);  // 0: none on arrival, or they would never come
  // What was shown earlier in this visit counts against the cap: 3 with 2 shown leaves 1. A cap of
  // 1 with 2 shown gives 0, and not the -1 that is used above for no cap.
  MaxPostponableTriggersPerLaunch = std::max(cap - m_postponableShown, 0);
  m_postponedTriggersQueue.clear();
  // The exchange empties the session's list while its ids are turned back into triggers, so that
  // the list can be written anew below. An id that no trigger here bears is dropped.
  for (const std::string& id : std::exchange(session->HomeScreenPostponedTriggerIds, std::deque<std::string>())) {
    const auto found = std::find_if(Triggers.begin(), Triggers.end(), [&](const auto& one) { return one->Strategy->TriggerId() == id; });
    if (found != Triggers.end()) m_postponedTriggersQueue.push_back(*found);
  }
  ConditionalTriggersSequence::PopulateTriggersQueue(true);
  // Saved after the base has run, so that the session gets the postponed queue as the base leaves
  // it, in the same order.
  for (const auto& trigger : m_postponedTriggersQueue) session->HomeScreenPostponedTriggerIds.push_back(trigger->Strategy->TriggerId());
}

// Waits for a quiet home before handing over to the trigger. When Quietly answers true the wait
// was cut off, and nothing is counted or shown.
Task<> HomeScreenTriggersSequence::ExecuteAndAwaitTriggerAsync(Ptr<ConditionalTrigger> trigger, Token token) {
  if (!ServiceLocator::FindGlobal<UIService>()) co_return;
  const bool isMatch = bool(trigger->Strategy.As<InstantPlayConditionalTriggerStrategy>());  // begins behind the clouds
  const auto isIdle = [isMatch] { return IsHomeIdle() && (isMatch || AreCloudsGone()); };
  if (co_await Quietly(Until(isIdle, token))) co_return;
  m_postponableShown += trigger->Strategy->CanWait();  // asked before: afterwards it may have nothing more to show
  // The trigger gets a condition of its own as well: a match needs only an idle home, while
  // anything else must also find no coins in flight.
  co_await Quietly(trigger->ExecuteAndAwaitAsync(token, isMatch ? &IsHomeIdle : &IsHomeFree));
}

// ---- Matches that begin by themselves

bool InstantPlayConditionalTriggerStrategy::ShouldTrigger() const {
  // The switch in the config wins over whatever the level says.
  if (ABTestLoader::GetRemoteConfig<StageProgressionLevelRegistryConfig>()->DisableInstantPlayOnStart) return false;
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  if (!levels) return true;
  // Brought up to date first, because InstantPlay is read from the same service right after.
  levels->UpdateCurrentStage();
  return levels->InstantPlay();
}

// Only a match that really starts cancels the rest of the queue. If TryStartGame refuses, the
// triggers behind this one still get their turn.
Task<> InstantPlayConditionalTriggerStrategy::ExecuteAndAwaitAsync(Token) {
  const auto state = ServiceLocator::FindGlobal<SimpleApplicationStateService>();
  if (state && state->TryStartGame() && m_parentSequence) m_parentSequence->CancelRemainingTriggers();
  co_return;
}

// A missing gifts service is no hindrance, but without levels or boosters the popup stays away.
bool AutoOpenPregamePopupTriggerStrategy::ShouldTrigger() const {
  Ptr<DailyRewardsService> gifts;
  if (ServiceLocator::TryGetSceneService(gifts) && gifts->HasAnyUnclaimedRewards()) return false;  // it would lie behind the popup
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  const auto boosters = ServiceLocator::FindGlobal<BoostersService>();
  return levels && boosters && boosters->CanShowPregamePopup() &&
         ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->ShouldAutoOpenPregamePopupForLevel(levels->CurrentLevelIndex());
}

Task<> AutoOpenPregamePopupTriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  // The wait ends when the skin notification is done or when home stops being idle, so it does not
  // hang behind something the player has opened. Which of the two it was is asked afterwards, and
  // a home that is no longer idle gives up the popup.
  if (co_await Quietly(Until([] { return !UISkinNotification::IsBusy() || !IsHomeIdle(); }, token)) || !IsHomeIdle()) co_return;
  co_await HomeManager::Instance()->ShowPregamePopupsAndPlayAsync(true);
}

// ---- What other rooms have to show

struct ChestHomeAnimationTriggerStrategy : IConditionalTriggerStrategy {
  std::string TriggerId() const override { return "ChestRewardsService.HomeAnimationTriggerStrategy"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override {
    const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
    return chests && chests->ShouldPlayAnimation();
  }
  // The animation is a prize only while the level chest is won. Otherwise it is left to the queue,
  // and ShowPrizesAsync passes over it.
  bool IsPrize() const override {
    const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
    return chests && chests->LevelChest() && chests->LevelChest()->IsWon();
  }
  Task<> ExecuteAndAwaitAsync(Token token) override {
    const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>();
    // The rewards are validated only once the animation has run through; if it is cut off, this
    // returns before them.
    if (!chests || co_await Quietly(Attach(chests->PlayAnimationAsync(token), token))) co_return;
    if (co_await Quietly(Until(&IsHomeIdle, token))) co_return;  // the player may have opened something meanwhile
    co_await Quietly(Attach(chests->ValidateRewardsAsync(), token));
  }
};

// ---- The order

template <class TService> static void AddService(HomeScreenTriggersSequence& queue) {  // it is its own strategy
  // The 0 is the delay. A missing service costs its place in the order and a warning, and the
  // others are added all the same.
  if (const auto service = ServiceLocator::FindGlobal<TService>()) return queue.AddTriggerFromStrategy(service, 0);
  Log::Write(LogType::Warning,
             "HomeNavigationManager: Service " + TypeOf<TService>().name + " not found. Popup trigger will not be added.");
}

// The order of these calls matters, as it settles who gets a turn before whom. Put a new trigger
// where its turn should come, not simply at the end.
void HomeNavigationManager::OnCreated() {
  HomeScreenTriggersSequence& queue = *m_popupTriggersSequence;
  // It stands first and knows the queue as its parent, so that a match that starts can cancel the
  // popups behind it before they show.
  queue.AddTriggerFromStrategy(Make<InstantPlayConditionalTriggerStrategy>(&queue));
  queue.AddTriggerFromStrategyType<Map4XCompensatePopupTriggerStrategy>();
  AddService<LootLairService>(queue);
  queue.AddTriggerFromStrategy(Make<TimedNoAdsPerkTutorialPopup::HomeScreenTriggerStrategy>(), 0);
  AddService<HoleEscapeService>(queue);
  queue.AddTriggerFromStrategyType<LiveOpsEventPopup::FinishedLiveOpsHomeScreenTriggerStrategy>();
  queue.AddTriggerFromStrategyType<LiveOpsEventPopup::HomeScreenTriggerStrategy>();
  queue.AddTriggerFromStrategyType<RevengeAttackedPopupStrategy>();  // behind the animations, Play would come before it in its turn
  // The live ops animation is added once either way: before the booster tutorial and the level
  // unlock, or on the short way after both.
  const bool isShortWay = ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures;
  if (!isShortWay) queue.AddTriggerFromStrategyType<LiveOpsMainMenuAnimation::TriggerStrategy>();
  queue.AddTriggerFromStrategyType<BoosterTutorialTriggerStrategy>();
  queue.AddTriggerFromStrategyType<HomeScreen::LevelUnlockAnimationTriggerStrategy>();
  if (isShortWay) queue.AddTriggerFromStrategyType<LiveOpsMainMenuAnimation::TriggerStrategy>();
  queue.AddTriggerFromStrategy(ServiceLocator::Global()->Get<MissedRewards>());
  queue.AddTriggerFromStrategyType<StageProgressionController::PendingRewardsPopupTriggerStrategy>();
  queue.AddTriggerFromStrategyType<SurveyPopup::TriggerStrategy>();
  if (const auto offer = ServiceLocator::FindGlobal<PremiumOfferService>()) queue.AddTriggerFromStrategy(offer);
  queue.AddTriggerFromStrategyType<ChestHomeAnimationTriggerStrategy>();
  queue.AddTriggerFromStrategyType<LevelRaceService::HomeAnimationTriggerStrategy>();
  queue.AddTriggerFromStrategyType<AutoOpenPregamePopupTriggerStrategy>();
  for (const int times : ForcedConditions::ForcedTriggeredPopups) DEBUG_ScheduleTriggeredPopup(times);
  // Observed until OnDestroyed and not just until OnDisabled, so a request is heard while this
  // component is disabled too.
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<RequestInstantPlaySignal>(this, &HomeNavigationManager::OnRequestInstantPlay);
}

// Both events are needed, since either can come last. If the home screen gets focus before the
// home is ready, TryShowAllPopups turns back and OnHomeInitialized launches later. If the home is
// ready while another screen is in front, the focus event launches once the home screen comes
// forward.
void HomeNavigationManager::OnEnabled() {
  if (const Ref<HomeManager> home = HomeManager::Instance()) home->OnInitialized.Add(this, &HomeNavigationManager::OnHomeInitialized);
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->ScreenGotFocus.Add(this, &HomeNavigationManager::OnScreenGotFocus);
}

void HomeNavigationManager::OnDisabled() {
  if (const Ref<HomeManager> home = HomeManager::Instance()) home->OnInitialized.RemoveAll(this);
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->ScreenGotFocus.RemoveAll(this);
}

void HomeNavigationManager::OnDestroyed() {
  m_popupTriggersSequence->Dispose();
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<RequestInstantPlaySignal>(this, &HomeNavigationManager::OnRequestInstantPlay);
}

void HomeNavigationManager::TryShowAllPopups() {
  const Ref<HomeManager> home = HomeManager::Instance();
  if (!home || !home->IsInitialized) return;
  // The count rises only when a launch really happens, so turning back above does not use up the
  // arrival: the first launch passes true, the later ones false.
  Start(m_popupTriggersSequence->LaunchSequenceAsync(m_popupTriggersSequenceLaunchCount++ == 0, Lifetime()));
}

// Runs each trigger directly and not through the queue, so these prizes do not count against the
// cap in m_postponableShown. Every wait gives the queue time to act, which is why a prize is asked
// again after each whether it is still due.
Task<> HomeNavigationManager::ShowPrizesAsync() {
  const Token life = Lifetime();
  const Ptr<HomeScreenTriggersSequence> queue = m_popupTriggersSequence;
  const std::vector<Ptr<ConditionalTrigger>> triggers = queue->Triggers;  // they go with the scene
  for (const Ptr<ConditionalTrigger>& trigger : triggers) {
    if (!trigger->Strategy->IsPrize()) continue;
    // The queue has this one in hand when it stands at the front and has already been triggered.
    // It is then left to finish, or the same prize would run twice at once.
    const auto isOnItsWay = [queue, trigger] {
      return trigger->TriggerCount > 0 && !queue->PendingTriggersQueue().empty() && queue->PendingTriggersQueue().front() == trigger;
    };
    const auto isDue = [trigger] { return trigger->Strategy->ShouldTrigger() && trigger->Strategy->IsPrize(); };
    if (co_await Quietly(Until([isOnItsWay] { return !isOnItsWay(); }, life))) co_return;
    if (!isDue()) continue;  // it may have been seen meanwhile
    // The second wait also asks for a free home. The queue may take the trigger up during it, so
    // that is watched here once more.
    if (co_await Quietly(Until([isOnItsWay] { return !isOnItsWay() && IsHomeFree(); }, life))) co_return;
    if (!isDue()) continue;        // the queue was first
    trigger->ResetTriggerCount();  // it has shown something else in this visit, or was cut off
    trigger->Delay = 0;            // the player waits for it
    co_await Quietly(trigger->ExecuteAndAwaitAsync(life));
    // A prize that was cut off does not stop the others; only the end of this component does.
    if (life.IsCancelled()) co_return;
  }
}

void HomeNavigationManager::OnHomeInitialized() {
  if (IsHomeInFront()) TryShowAllPopups();
}

void HomeNavigationManager::OnScreenGotFocus(Ref<IUIScreen> screen) {
  // Done for whichever screen gets focus, not just for home.
  ReportMatchQuitByClosing();
  if (screen.As<HomeScreen>()) TryShowAllPopups();
}

// Goes past ShouldTrigger, so DisableInstantPlayOnStart does not hold a request back. A match that
// starts still cancels what is left in the queue.
void HomeNavigationManager::OnRequestInstantPlay(const RequestInstantPlaySignal&) {
  Start(Make<InstantPlayConditionalTriggerStrategy>(m_popupTriggersSequence)->ExecuteAndAwaitAsync(Lifetime()));
}

void HomeNavigationManager::ReportMatchQuitByClosing() {
  constexpr const char* Key = AppExitWhilePlayingSagaMapSignal::GAME_ROUND_ID_FLAG_NAME;
  if (!Preferences::Has(Key)) return;
  const std::string round = Preferences::GetText(Key);
  // Deleted before the report goes out, so that the next screen to get focus does not report the
  // same round again.
  Preferences::Delete(Key);
  sdk::GameFinishedParameters report;
  report.status = false;
  report.eventContextProperties = {{"game_round_id", round}, {"quit_while_playing", "true"}};
  Brindle::OnGameFinished(report);
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<AppExitWhilePlayingSagaMapSignal>();
}

// ---- For developers

void HomeNavigationManager::DEBUG_ScheduleTriggeredPopup(int timesToTrigger) {
  const auto& all = m_popupTriggersSequence->Triggers;
  // Debug triggers are numbered by how many there are: with two in the queue, the new one becomes
  // "Debug Trigger 3".
  const auto count =
      std::count_if(all.begin(), all.end(), [](const auto& one) { return bool(one->Strategy.template As<DebugTriggerStrategy>()); });
  const auto strategy = Make<DebugTriggerStrategy>(0, timesToTrigger, "Debug Trigger " + std::to_string(count + 1));
  strategy->ParentSequence = m_popupTriggersSequence;
  m_popupTriggersSequence->AddTriggerFromStrategy(strategy, ConditionalTrigger::DefaultDelay, -1);
}

void HomeNavigationManager::DEBUG_LaunchTriggersSequence() { Start(LaunchByHand()); }

// The cap is lifted before the wait and is not put back, so later launches of this queue are
// uncapped too. Waiting for the pending queue to run empty keeps this launch from cutting into one
// under way. It passes true like an arrival, but leaves the launch count alone.
Task<> HomeNavigationManager::LaunchByHand() {
  const Ptr<HomeScreenTriggersSequence> queue = m_popupTriggersSequence;
  queue->LiftCap();
  const bool isGone = co_await Quietly(Until([queue] { return queue->PendingTriggersQueue().empty(); }, Lifetime()));
  if (!isGone) co_await queue->LaunchSequenceAsync(true, Lifetime());
}

}  // namespace game

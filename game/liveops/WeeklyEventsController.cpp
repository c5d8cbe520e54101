/*
 * Works out which tournament buttons to show at home, and plays a canned tournament for trying the
 * screens. Evaluate runs when the game state changes with home visible, or when the scheduler sets
 * up, ends or pays out a tournament; it waits for a usable time, refreshes the day's lists in
 * s_week and then switches the buttons. The mock keeps a single event and moves it through its
 * states by the clock.
 */
#include "game/liveops/WeeklyEventsController.h"

#include <algorithm>
#include <set>

#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/liveops/LiveOpsDailyEventButton.h"
#include "game/player/GameData.h"
#include "game/system/GameStateController.h"

namespace game {

using Phase = LiveOpsEventData::State;

namespace {
struct Week {  // for the whole run
  std::optional<std::vector<std::string>> todayIds;
  std::vector<std::string> tomorrowIds;
  std::optional<DateTime> day;  // that they were made for
  Event<> onCacheUpdated;
};
PerRun<Week> s_week;

std::vector<std::string> IdsOf(int dayOfWeek) {  // without those that can't be played
  std::vector<std::string> ids = LiveOpsEventScheduler::RemoteConfig()->EventIds(dayOfWeek);
  std::erase_if(ids, [](const std::string& id) { return !LiveOpsConfig::Instance().TryGetConfigFor(id); });
  return ids;
}
}  // namespace

std::optional<std::vector<std::string>>& WeeklyEventsController::TodayEventIds() { return s_week->todayIds; }
std::vector<std::string>& WeeklyEventsController::TomorrowEventIds() { return s_week->tomorrowIds; }
Event<>& WeeklyEventsController::OnCacheUpdated() { return s_week->onCacheUpdated; }

void WeeklyEventsController::SubscribeToOnCacheUpdated(const Handler<>& observer, bool callIfCacheIsAvailable) {
  // A late observer gets one call for the lists that are already there, then joins those told of
  // each refresh. Before the first refresh there is nothing to report, so it is only added.
  if (TodayEventIds() && callIfCacheIsAvailable) observer();
  OnCacheUpdated().Add(observer);
}

DateTime WeeklyEventsController::CurrentDateTimeUtc() const { return TimeServiceStaticProvider::TimeService()->CurrentDateTimeUtc(); }

void WeeklyEventsController::Describe(Fields& f) { f(NAMED(eventButtons)); }

void WeeklyEventsController::OnStarted() {
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  if (!scheduler) return;
  scheduler->OnTerminateEvent.Add(this, &WeeklyEventsController::EvaluateVisibility);
  scheduler->OnCollectEventReward.Add(this, &WeeklyEventsController::EvaluateVisibility);
  GameStateController::onGameStateChanged().Add(this, &WeeklyEventsController::OnGameStateChanged);
  const Ref<GameStateController> state = GameStateController::Instance();
  // Home may already be visible by now, with no change of state to come that would trigger an
  // evaluation.
  if (state && state->IsHomeVisible()) EvaluateVisibility();
  scheduler->RegisterForOnSetupEvents({this, &WeeklyEventsController::EvaluateVisibility});
}

void WeeklyEventsController::OnDestroyNotQuitting() {
  // Needs no scheduler, so it comes before the early return; otherwise this handler would stay
  // behind when the scheduler has gone first.
  GameStateController::onGameStateChanged().RemoveAll(this);
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  if (!scheduler) return;
  scheduler->OnTerminateEvent.RemoveAll(this);
  scheduler->OnCollectEventReward.RemoveAll(this);
  scheduler->OnSetupEvents.RemoveAll(this);
}

void WeeklyEventsController::OnGameStateChanged(Ref<GameStateController> controller, GameStateLegacy) {
  if (controller->IsHomeVisible()) EvaluateVisibility();
}

void WeeklyEventsController::UpdateCache() {
  const DateTime today = TimeServiceStaticProvider::TimeService()->CurrentDateTimeUtc().Date();
  // day is empty at first and equals no date, so the first call fills the lists. Later calls do
  // nothing until the UTC date changes.
  if (s_week->day == today) return;
  s_week->day = today;
  TodayEventIds() = IdsOf(today.Weekday());
  // Wraps at the week's end: weekday 6 is followed by 0.
  TomorrowEventIds() = IdsOf((today.Weekday() + 1) % 7);
  // Raised last, so that observers find both lists new.
  OnCacheUpdated().Raise();
}

Task<> WeeklyEventsController::Evaluate() {
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  const bool isHeldBack = GameData::FetchLevelCountForSystem(FTUEConfig::DisablableSystems::LiveEvents) < 0;
  // A call that comes while another still waits is dropped; the waiting one reads the events only
  // after its wait, so it sees the newer state too.
  if (m_evaluatingVisibility || !scheduler || !scheduler->LiveOpsEventActive() || isHeldBack) co_return;
  m_evaluatingVisibility = true;
  // Dates decide which buttons appear, so nothing is switched before the time can be relied on. If
  // the wait is cancelled, the buttons are left alone.
  const bool isCancelled = co_await Quietly(Until([&] { return scheduler->TimeService()->IsTimeValidEnough(); }, Lifetime()));
  if (!isCancelled) Guard("the tournaments' buttons", [&] { ShowButtons(); });
  m_evaluatingVisibility = false;
}

void WeeklyEventsController::ShowButtons() {
  UpdateCache();
  std::set<std::string> toShow, toHide;
  bool isOlderShown = false;
  const DateTime today = CurrentDateTimeUtc().Date();
  for (const LiveOpsEventDataPtr& event : LiveOpsEventScheduler::Instance()->GetAllEventsData()) {
    (event->CurrentState() == Phase::Collected ? toHide : toShow).insert(event->EventId);
    if (event->StartDate().Date() != today) isOlderShown = true;
  }
  // Today's ids join when nothing else is to be shown, or when no event began on another day. A
  // tournament still open from yesterday thus keeps today's new ones back. Those already collected
  // stay hidden.
  if (toShow.empty() || !isOlderShown)
    for (const std::string& id : *TodayEventIds())
      if (!toHide.contains(id)) toShow.insert(id);
  const bool isAnyShown = !toShow.empty();
  for (const std::string& id : TomorrowEventIds()) (isAnyShown ? toHide : toShow).insert(id);
  // Hiding goes first so that showing wins for an id in both sets: an open tournament that is also
  // on tomorrow's list is hidden, then shown again. Buttons in neither set keep their state.
  for (const bool isShown : {false, true})
    for (const Ref<LiveOpsDailyEventButtonBase>& button : eventButtons)
      if ((isShown ? toShow : toHide).contains(button->EventIdentifier().Text())) button->SetActive(isShown);
}

void WeeklyEventsController::DebugChangeDayOfWeek(int dayOfWeek) {
  // If the cache was already made today, UpdateCache keeps these lists, since day is left as it
  // is.
  TodayEventIds() = IdsOf(dayOfWeek);
  TomorrowEventIds() = IdsOf(dayOfWeek >= 0 && dayOfWeek < 7 ? (dayOfWeek + 1) % 7 : 1);
  EvaluateVisibility();
}

// ---- The canned one

Ptr<InventoryService> MockLiveOpsEventScheduler::InventoryService() const { return ServiceLocator::FindGlobal<game::InventoryService>(); }

void MockLiveOpsEventScheduler::OnFrame() {
  const int64_t second = Now().Ticks() / Duration::FromSeconds(1).ticks;
  // exchange stores the new second while comparing it with the old, so the states are looked at
  // once per second of the clock, not in each frame.
  if (second == std::exchange(lastSecondUpdate, second) || !eventData) return;
  if (eventData->CurrentState() == Phase::InProgress && TimeLeftFor(*eventData) == Duration()) eventData->SetCurrentState(Phase::Finished);
  if (eventData->CurrentState() == Phase::Collected && eventData->StartDate() <= Now()) eventData->SetCurrentState(Phase::ReadyToStart);
}

bool MockLiveOpsEventScheduler::TryStartEvent(const LiveOpsEventConfig& config, LiveOpsEventDataPtr& startedEvent) {
  // Both spans are in seconds: draws of 30 and then 60 give a start 30 s from now and an end 90 s
  // from now.
  const DateTime start = Now() + Duration::FromSeconds(Random::Range(20, 50));
  eventData = startedEvent = LiveOpsEventFactory::CreateEmptyEventData();
  eventData->EventId = config.EventId();
  eventData->TargetScore = 100;  // as many as the player has
  eventData->StartDateSerializable = LiveOpsEventData::WriteDate(start);
  eventData->EndDateSerializable = LiveOpsEventData::WriteDate(start + Duration::FromSeconds(Random::Range(30, 90)));
  return true;
}

bool MockLiveOpsEventScheduler::TryGetEventDataFor(const LiveOpsEventConfig&, LiveOpsEventDataPtr& data) {
  // An empty EventId marks the blank data made at the start and after a reward is collected, which
  // doesn't count as a tournament.
  const bool isHeld = eventData && !eventData->EventId.empty();
  data = isHeld ? eventData : LiveOpsEventFactory::CreateEmptyEventData();
  return isHeld;
}

Duration MockLiveOpsEventScheduler::TimeLeftFor(const LiveOpsEventData& event) const {
  // Never below zero, which OnFrame relies on when it compares with Duration() to finish the
  // event: 10 s past the end still gives 0.
  return event.CurrentState() == Phase::InProgress ? std::max(event.EndDate() - Now(), Duration()) : Duration();
}
Duration MockLiveOpsEventScheduler::CooldownLeftFor(const LiveOpsEventConfig&) const {
  // After collecting, StartDate serves as the end of the cooldown, at which OnFrame makes the
  // event ready again.
  return eventData && eventData->CurrentState() == Phase::Collected ? std::max(eventData->StartDate() - Now(), Duration()) : Duration();
}

std::vector<LiveOpsPlayerData> MockLiveOpsEventScheduler::PlayersRank(LiveOpsEventData&, int& localPlayerIndex) const {
  localPlayerIndex = 0;
  LiveOpsPlayerData you{"You", 0, 100}, one{"Bot 1", 8, 100}, two{"Bot 2", 3, 29};
  you.EventScore = 100, one.EventScore = 10, two.EventScore = 40;
  return {you, one, two};
}

Task<> MockLiveOpsEventScheduler::CollectEventsReward(const LiveOpsEventConfig&, RewardsTransactionInfo) {
  // The event is dropped at once, so TryGetEventDataFor answers false until TryStartEvent makes
  // another; the task itself ends only after a wait for the next frame.
  eventData = LiveOpsEventFactory::CreateEmptyEventData();
  co_await Quietly(NextFrame(Lifetime()));
}

}  // namespace game

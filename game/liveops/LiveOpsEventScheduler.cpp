/*
 * Runs the tournaments on the device, from the day's offer to the prize. The entries live in
 * GameData::LiveOpsData() and go from ReadyToStart through InProgress and Finished to Collected,
 * after which they are removed. Init subscribes to the events that drive all this, and SetupEvents
 * cleans the stored list and sets initialized, before which the list reads as empty. Opponents
 * have no play of their own: UpdateEvents computes their scores from the time passed. What the
 * player collects waits in TempCounter during a match and reaches EventScore separately.
 */
#include "game/liveops/LiveOpsEventScheduler.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryTracking.h"
#include "game/economy/RewardsClaim.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/Referee.h"
#include "game/liveops/WeeklyEventsController.h"
#include "game/player/GameData.h"
#include "game/player/PlayerProfileService.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/publisher/GameNotifications.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/system/GameStateController.h"

namespace game {

using Phase = LiveOpsEventData::State;

// ---- Records

static constexpr const char* DateText = "MM/dd/yyyy HH:mm:ss";

static DateTime CurrentUtc() { return TimeServiceStaticProvider::TimeService()->CurrentDateTimeUtc(); }
// The invariant culture keeps the text readable after a change of the device's language. The
// format ends at seconds, so a fraction is dropped and the date read back can be up to a second
// earlier.
std::string LiveOpsEventData::WriteDate(DateTime date) { return date.Text(DateText, Culture::Invariant()); }
// Tries the fixed format first, then a general one. The digits are taken as UTC without
// conversion. Unreadable text gives the present time instead of an error, and so another value at
// each call.
DateTime LiveOpsEventData::ReadDate(const std::string& text) {
  DateTime date;
  return DateTime::TryParse(text, DateText, date) || DateTime::TryParse(text, date) ? DateTime(date.Ticks(), DateTime::Kind::Utc)
                                                                                    : CurrentUtc();
}

// Throws on text that names no state, and the callers below don't catch it. SetupEvents drops such
// entries through IsValid, which parses the text itself instead of calling this.
LiveOpsEventData::State LiveOpsEventData::CurrentState() const {
  Phase state{};
  if (!TryParseEnum(StateSerializable, state)) throw Error("a tournament can't be " + StateSerializable);
  return state;
}

// A tie goes to the player: with 40 against 40 and 35 he has won. Before the end, or without
// opponents, nobody has. It compares the stored scores, so UpdateEvents has to bring the
// opponents' up to date first.
bool LiveOpsEventData::HasWon() const {
  return LocalPlayer && !BotPlayers.empty() && EndDate() < CurrentUtc() &&
         std::none_of(BotPlayers.begin(), BotPlayers.end(), [&](const auto& bot) { return bot.EventScore > LocalPlayer->EventScore; });
}

bool LiveOpsEventData::IsValid() const {
  Phase state{};
  if (!TryParseEnum(StateSerializable, state)) return false;
  // One that nobody joined is valid only on its own day. It returns before the error is logged,
  // since dropping it the next day is ordinary.
  if (state == Phase::ReadyToStart) {
    const auto& today = WeeklyEventsController::TodayEventIds();
    return today && std::find(today->begin(), today->end(), EventId) != today->end();
  }
  LiveOpsEventIdentifier identifier;
  if (LocalPlayer && !BotPlayers.empty() && LiveOpsConfig::TryBuildIdentifier(EventId, identifier) &&
      identifier.Variant != LiveOpsEventVariant::None)
    return true;
  LogChannels::LiveOps.LogError("[LiveOps] GUARD - LiveOpsEventData [" + (EventId.empty() ? "Unknown" : EventId) + "] is INVALID");
  return false;
}

// A stand-alone record for callers that need something to read. It isn't put into the stored list
// and has no EventId set, so changes to it are not saved.
LiveOpsEventDataPtr LiveOpsEventFactory::CreateEmptyEventData() {
  const auto data = std::make_shared<LiveOpsEventData>();
  data->StartDateSerializable = data->EndDateSerializable = LiveOpsEventData::WriteDate(CurrentUtc());
  data->SetCurrentState(Phase::ReadyToStart);
  return data;
}

// ---- Start

void LiveOpsEventScheduler::OnInitialize() { *ILiveOpsTournamentScores::Current = Ref<ILiveOpsTournamentScores>(this); }

void LiveOpsEventScheduler::Init() {
  if (!RemoteConfig()->Active) return;
  GameStateController::onGameStateChanged().Add(this, &LiveOpsEventScheduler::OnGameStateChanged);
  GameNotificationsManager::OnBeforeSchedule().Add(this, &LiveOpsEventScheduler::OnBeforeNotificationSchedule);
  Referee::OnCollect().Add(this, &LiveOpsEventScheduler::OnCollect);
  // Subscribed before FindToday is started, so that the cache update it leads to already finds
  // SetupEvents listening.
  WeeklyEventsController::SubscribeToOnCacheUpdated({this, &LiveOpsEventScheduler::SetupEvents}, true);
  Start(FindToday());
}

Task<> LiveOpsEventScheduler::FindToday() {  // also where a match comes before the home
  const auto isTimeKnown = [] {
    const auto time = ServiceLocator::FindGlobal<ITimeService>();
    return time && time->IsTimeValidEnough();
  };
  // Which day it is depends on the clock, so the cache is updated only after the time service is
  // there and holds its time valid enough. A true from Quietly skips the update.
  if (!co_await Quietly(Until(isTimeKnown, Lifetime()))) WeeklyEventsController::UpdateCache();
}

// Comes again with each new day: what nobody joined is over then.
void LiveOpsEventScheduler::SetupEvents() {
  const auto data = GameData::LiveOpsData();
  std::vector<LiveOpsEventDataPtr> valid;
  for (const LiveOpsEventDataPtr& event : data->Events) {
    if (!event || !event->IsValid()) {
      LogChannels::Debug.LogDebug("Deleting expired live event. EventId: " + (event ? event->EventId : ""));
      continue;
    }
    // The first of two entries with the same id stays: A, B, A becomes A, B. Other methods look
    // entries up by id and count on there being one.
    if (std::any_of(valid.begin(), valid.end(), [&](const auto& one) { return one->EventId == event->EventId; })) {
      LogChannels::Debug.LogError("Live event with same ID [" + event->EventId + "] already added.");
      continue;
    }
    // ApplyScoreReward finds tournaments by this type, so an entry without one gets it from its
    // currency. The change is made in the shared entry and isn't a reason to save by itself.
    if (event->LiveOpsTournamentsResourceType == LiveOpsTournamentsResourceType::Unknown)
      event->LiveOpsTournamentsResourceType = CurrencyTypeExtensions::ToLiveOpsTournamentsCurrencyType(CurrencyType(event->Currency));
    // Only in the first run. Later runs can fall into a match, where the counter is still in use.
    if (!initialized && event->LocalPlayer) event->LocalPlayer->TempCounter = 0;  // of a match that the program's end broke off
    valid.push_back(event);
  }
  // Entries are only left out above, never added, so a different size is enough to show a change.
  if (valid.size() != data->Events.size()) {
    data->Events = valid;
    Save();
  }
  // The flag is set before the handlers are called, so they already see the entries. Later runs
  // clean the list but end here, without raising the event again.
  if (std::exchange(initialized, true)) return;
  OnSetupEvents.Raise();
}

// The action runs once, whether it is registered before the setup or after it.
void LiveOpsEventScheduler::RegisterForOnSetupEvents(Handler<> action) {
  if (initialized)
    action();
  else
    OnSetupEvents.Add(std::move(action));
}

Ptr<LiveOpsEventsRemoteConfig> LiveOpsEventScheduler::RemoteConfig() { return ABTestLoader::GetRemoteConfig<LiveOpsEventsRemoteConfig>(); }
std::string LiveOpsEventScheduler::CollectEventTypeId() {
  return Brindle::GetItemOrDefault<LiveOpsDailyCollectEventRemoteConfig>()->EventTypeId;
}
Ptr<ITimeService> LiveOpsEventScheduler::TimeService() const { return TimeServiceStaticProvider::TimeService(); }
Ptr<InventoryService> LiveOpsEventScheduler::InventoryService() const { return ServiceLocator::FindGlobal<game::InventoryService>(); }
bool LiveOpsEventScheduler::LiveOpsEventActive() const { return RemoteConfig()->EventsActive(); }
// Narrower than LiveOpsEventActive: outside the timer mode tournaments can still be listed and
// joined, but OnCollect counts nothing.
bool LiveOpsEventScheduler::Enabled() const {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  return LiveOpsEventActive() && modes && modes->IsTimerMode();
}
// Entries are changed in place through shared pointers, and this writes the whole list. A change
// without this call lasts only in memory.
void LiveOpsEventScheduler::Save() const { GameData::ForceLiveOpsData(GameData::LiveOpsData()); }

// ---- Today's tournaments

void LiveOpsEventScheduler::GetOrCreateTodayLiveOpsEvents() {
  // Has to stay ahead of the loop, which dereferences TodayEventIds() without a check.
  if (!initialized || !LiveOpsEventActive()) return;
  const auto data = GameData::LiveOpsData();
  for (const std::string& id : *WeeklyEventsController::TodayEventIds()) {
    const LiveOpsEventConfigPtr config = LiveOpsConfig::Instance().TryGetConfigFor(id);
    // An entry in whatever state blocks a new one. One collected today therefore isn't offered
    // again until TerminateEvent has removed it.
    if (!config || data->Find(id)) continue;
    const auto event = std::make_shared<LiveOpsEventData>();
    event->EventId = id;
    event->TargetObject = int(config->Setting.TargetUniqueObjectId);
    event->SetCurrentState(Phase::ReadyToStart);
    event->DidOpenWindow = false;
    data->Events.push_back(event);
    Save();
  }
}

LiveOpsEventDataPtr LiveOpsEventScheduler::TodayReadyToStartEvent() {
  GetOrCreateTodayLiveOpsEvents();
  if (initialized && LiveOpsEventActive())
    for (const std::string& id : *WeeklyEventsController::TodayEventIds())
      if (const auto event = GameData::LiveOpsData()->Find(id); event && event->CurrentState() == Phase::ReadyToStart) return event;
  return {};
}

bool LiveOpsEventScheduler::TryGetEventDataFor(const LiveOpsEventConfig& config, LiveOpsEventDataPtr& eventData) {
  // The order matters: UpdateEvents may remove an expired entry, and the next call can then create
  // today's in its place. The caller gets a record in either case, with false for the empty one.
  UpdateEvents();
  GetOrCreateTodayLiveOpsEvents();
  eventData = initialized ? GameData::LiveOpsData()->Find(config.EventId()) : nullptr;
  if (eventData) return true;
  eventData = LiveOpsEventFactory::CreateEmptyEventData();
  return false;
}

// One that the player joined while the clock ran ahead goes on from now; one that is over ended just now.
static bool MoveFromFuture(LiveOpsEventData& event, DateTime now) {
  const Phase phase = event.CurrentState();
  const DateTime start = event.StartDate(), end = event.EndDate();
  if (phase == Phase::ReadyToStart || (phase == Phase::InProgress ? start : end) <= now) return false;
  // With a length of 3600 s, one in progress starts now and ends in 3600 s. One that is over
  // starts 3601 s ago and ended 1 s ago; the extra second keeps its end before now, as HasWon
  // demands.
  const DateTime newStart = phase == Phase::InProgress ? now : now - (end - start) - Duration::FromSeconds(1);
  event.StartDateSerializable = LiveOpsEventData::WriteDate(newStart);
  event.EndDateSerializable = LiveOpsEventData::WriteDate(newStart + (end - start));
  event.TerminationDateSerializable = LiveOpsEventData::WriteDate(now.Date() + Duration::FromDays(1));
  return true;
}

void LiveOpsEventScheduler::UpdateEvents() {
  const DateTime now = Now();
  const int64_t second = now.Ticks() / Duration::FromSeconds(1).ticks;
  // At most once per second of the clock, however often it is called. The test is for a different
  // second and not a later one, so a clock set back leads to an update too.
  if (!initialized || second == lastSecondUpdate) return;
  lastSecondUpdate = second;
  // Runs over a copy of the list, because TerminateEvent erases from the stored one during the
  // loop.
  for (const LiveOpsEventDataPtr& event : GetAllEventsData()) {
    if (MoveFromFuture(*event, now)) Save();
    if (event->CurrentState() == Phase::InProgress) {
      const DateTime start = event->StartDate(), end = event->EndDate();
      // The time is capped at the end, so opponents get their final score even if the game is
      // opened long afterwards. These scores need no saving of their own, as they can be computed
      // again.
      for (LiveOpsPlayerData& bot : event->BotPlayers) bot.EventScore = CalculateBotScore(*event, bot, std::min(now, end) - start);
      if (now < end) continue;
      event->SetCurrentState(Phase::Finished);
      Save();
    } else if (event->CurrentState() == Phase::Collected && now > event->TerminationDate()) {
      // Only a collected one is removed here. A finished one stays past its termination date, so
      // that its prize can still be fetched.
      TerminateEvent(event);
    }
  }
}

void LiveOpsEventScheduler::TerminateEvent(const LiveOpsEventDataPtr& event) {
  // The argument must not refer to an element of the stored list itself, since erasing moves the
  // elements while it compares. An unknown entry changes nothing and raises nothing.
  if (!std::erase(GameData::LiveOpsData()->Events, event)) return;
  Save();
  OnTerminateEvent.Raise();
}

bool LiveOpsEventScheduler::TryStartEvent(const LiveOpsEventConfig& config, LiveOpsEventDataPtr& startedEvent) {
  const auto data = GameData::LiveOpsData();
  const LiveOpsEventDataPtr stored = data->Find(config.EventId());
  startedEvent = {};
  // A stored entry may only be one still waiting to start, so a tournament can't be joined twice.
  // On failure startedEvent stays null.
  if (!config.IsPlayable() || (stored && stored->CurrentState() != Phase::ReadyToStart)) return false;
  const DateTime now = Now();
  const auto event = std::make_shared<LiveOpsEventData>();
  event->EventId = config.EventId();
  event->TargetObject = int(config.Setting.TargetUniqueObjectId);
  event->LiveOpsTournamentsResourceType = CurrencyTypeExtensions::ToLiveOpsTournamentsCurrencyType(config.Setting.Currency);
  event->LocalPlayer = std::make_shared<LiveOpsPlayerData>();
  if (const auto profile = ServiceLocator::FindGlobal<MainPlayerProfileService>()) event->LocalPlayer->Name = profile->Name();
  event->TargetScore = config.CalculateTargetScore();
  // The player takes one of the places, so 10 players mean 9 opponents. The target score has to be
  // known first, because their pace is derived from it.
  event->BotPlayers = GetRandomBots(config.NumberOfPlayers - 1, event->TargetScore, config.DurationInSeconds);
  event->SetCurrentState(Phase::InProgress);
  event->StartDateSerializable = LiveOpsEventData::WriteDate(now);
  event->EndDateSerializable = LiveOpsEventData::WriteDate(now + Duration::FromSeconds(config.DurationInSeconds));
  event->TerminationDateSerializable = LiveOpsEventData::WriteDate(now.Date() + Duration::FromDays(1));
  // The waiting entry is replaced, not changed: pointers to the old one no longer lead to stored
  // data. The new one keeps its position in the list.
  if (stored)
    std::replace(data->Events.begin(), data->Events.end(), stored, event);
  else
    data->Events.push_back(event);
  Save();
  // Cancelling comes before scheduling; the other way round it could take the new reminders with
  // it.
  CancelNotifications(config, false);
  ScheduleEventReminderNotifications(*event, config);
  startedEvent = event;
  return true;
}

// Negative once the tournament is over.
Duration LiveOpsEventScheduler::TimeLeftFor(const LiveOpsEventData& event) const { return event.EndDate() - Now(); }
// The time to the next midnight, the same for each config: at 21:30 it is two and a half hours.
Duration LiveOpsEventScheduler::CooldownLeftFor(const LiveOpsEventConfig&) const {
  const DateTime now = Now();
  return now.Date() + Duration::FromDays(1) - now;
}

void LiveOpsEventScheduler::OpenedEventWindow(const LiveOpsEventConfig& config) {
  const auto event = GameData::LiveOpsData()->Find(config.EventId());
  if (!event) return;
  event->DidOpenWindow = true;
  Save();
}

void LiveOpsEventScheduler::IncrementHomeScreenCounter(const std::string& eventId) {
  const auto event = GameData::LiveOpsData()->Find(eventId);
  if (!event) return;
  ++event->HomeScreenCounter;
  Save();
}

// The list is a copy but its pointers lead to the stored entries. Changing an entry changes the
// data, while adding or removing here doesn't.
std::vector<LiveOpsEventDataPtr> LiveOpsEventScheduler::GetAllEventsData() const {
  return initialized ? GameData::LiveOpsData()->Events : std::vector<LiveOpsEventDataPtr>();
}

std::vector<LiveOpsEventDataPtr> LiveOpsEventScheduler::GetAllEventDataInProgress() const {
  std::vector<LiveOpsEventDataPtr> events = GetAllEventsData();
  std::erase_if(events, [](const auto& event) { return event->CurrentState() != Phase::InProgress; });
  return events;
}

// Entries without a config are left out, so positions in the result don't match those in the
// events.
static std::vector<LiveOpsEventConfigPtr> ConfigsOf(const std::vector<LiveOpsEventDataPtr>& events) {
  std::vector<LiveOpsEventConfigPtr> configs;
  for (const LiveOpsEventDataPtr& event : events)
    if (const auto config = LiveOpsConfig::Instance().TryGetConfigFor(event->EventId)) configs.push_back(config);
  return configs;
}
std::vector<LiveOpsEventConfigPtr> LiveOpsEventScheduler::GetAllEventsConfigs() const { return ConfigsOf(GetAllEventsData()); }
std::vector<LiveOpsEventConfigPtr> LiveOpsEventScheduler::GetAllEventsConfigsInProgress() const {
  return ConfigsOf(GetAllEventDataInProgress());
}

// ---- Opponents

std::vector<LiveOpsPlayerData> LiveOpsEventScheduler::GetRandomBots(int count, int targetScore, int durationInSeconds) {
  // The duration must be above zero, as the pace is divided by it. A target of 100 over 2 hours
  // gives between 15 and 47.5 points per hour, which would make 30 to 95 over the whole length.
  const float hours = float(durationInSeconds) / 60 / 60;
  std::vector<LiveOpsPlayerData> bots;
  std::vector<int> taken;  // nobody meets himself
  const auto profiles = ServiceLocator::FindGlobal<PlayerProfilesProviderService>();
  for (int i = 0; i < count; ++i) {
    LiveOpsPlayerData bot = GetRandomLiveOpsPlayerData(0.3f * float(targetScore) / hours, 0.95f * float(targetScore) / hours, targetScore);
    if (profiles) bot.Name = profiles->GetRandomProfile(bot.AvatarIndex, taken).m_Name;
    taken.push_back(bot.AvatarIndex);
    bots.push_back(std::move(bot));
  }
  return bots;
}

LiveOpsPlayerData LiveOpsEventScheduler::GetRandomLiveOpsPlayerData(float minScorePerHour, float maxScorePerHour, int targetScore) {
  LiveOpsPlayerData bot;
  // Pace, its change and the change of that, each drawn from the one before. At a pace of 40 the
  // second lies between -4 and 4; if it is 4, the third lies between -2 and 0.2.
  bot.ScorePerHour = Random::Range(minScorePerHour, maxScorePerHour);
  bot.ScorePerHour2 = 0.1f * Random::Range(-bot.ScorePerHour, bot.ScorePerHour);
  bot.ScorePerHour3 = bot.ScorePerHour2 * Random::Range(-0.5f, 0.05f);
  // The cap stays below the target: for 100 it is between 70 and 95. A player who reaches the
  // target is therefore ahead of each opponent.
  bot.MaxScore = int(Random::Range(0.7f * float(targetScore), 0.95f * float(targetScore)));
  return bot;
}

int LiveOpsEventScheduler::CalculateBotScore(const LiveOpsEventData& event, const LiveOpsPlayerData& bot, Duration timePassed) const {
  const double duration = (event.EndDate() - event.StartDate()).Seconds();
  const LiveOpsEventConfigPtr config = LiveOpsConfig::Instance().TryGetConfigFor(event.EventId);
  // A length of zero counts as fully passed, which avoids the division; the hours are then 0 and
  // so is the score.
  const float passed = duration > 0 ? float(timePassed.Seconds() / duration) : 1;
  // The config's curve bends the time: halfway through 4 hours, a curve value of 0.25 counts as 1
  // hour. Without a config the time runs evenly.
  const double hours = duration * (config ? config->BotScoringBehavior.Evaluate(passed) : passed) / 60 / 60;
  // The sum for motion with changing acceleration. With 2 hours, a pace of 40, then 4 and -1.2, it
  // is 80 + 8 - 1.6 = 86.4, before the limits of 0 and MaxScore.
  const double score =
      hours * bot.ScorePerHour + hours * (hours * bot.ScorePerHour2) * 0.5 + hours * (hours * (hours * bot.ScorePerHour3)) / 6;
  return std::min(std::max(ToInt(score), 0), bot.MaxScore);
}

std::vector<LiveOpsPlayerData> LiveOpsEventScheduler::PlayersRank(LiveOpsEventData& event, int& localPlayerIndex) const {
  localPlayerIndex = 0;
  if (event.CurrentState() == Phase::ReadyToStart || !event.LocalPlayer) return {};
  std::vector<LiveOpsPlayerData>& bots = event.BotPlayers;
  // Sorts the stored opponents themselves, best first. The stable sort keeps those with equal
  // scores from changing places between two refreshes.
  std::stable_sort(bots.begin(), bots.end(), [](const auto& a, const auto& b) { return a.EventScore > b.EventScore; });
  // The player stands before opponents with the same score, in keeping with HasWon. Against 50,
  // 40, 40 and 10 a score of 40 gives index 1; if all are ahead, he comes last.
  const auto place =
      std::find_if(bots.begin(), bots.end(), [&](const auto& bot) { return bot.EventScore <= event.LocalPlayer->EventScore; });
  localPlayerIndex = int(place - bots.begin());
  std::vector<LiveOpsPlayerData> all = bots;
  all.insert(all.begin() + localPlayerIndex, *event.LocalPlayer);
  return all;
}

// Counts from 1, and gives 1 as well when there is no ranking yet, so ask only about a tournament
// that was joined.
int LiveOpsEventScheduler::LocalPlayerRank(LiveOpsEventData& event) const {
  int index = 0;
  PlayersRank(event, index);
  return index + 1;
}

// ---- In a match

void LiveOpsEventScheduler::OnGameStateChanged(Ref<GameStateController> controller, GameStateLegacy) {
  // Entering a match opens the count and OnGameOver closes it. Home with the count still open
  // means that no result came, so the collected things are dropped, and only once.
  if (controller->CurrentState() == GameStateLegacy::Gameplay) m_isMatchCounted = false;
  if (controller->CurrentState() == GameStateLegacy::Home && !std::exchange(m_isMatchCounted, true)) ResetAllTempCounters();  // it was left
}

void LiveOpsEventScheduler::OnCollect(int holeId, FallingObject& thing) {
  if (thing.UniqueObjectTag == UniqueObject::None || !initialized || !Enabled()) return;
  Ptr<GameSessionService> session;
  // Other holes collect too; only the one the player steers in this session counts.
  if (!ServiceLocator::TryGetSceneService(session) || !session->CurrentHole || session->CurrentHole->PlayerId != holeId) return;
  for (const LiveOpsEventDataPtr& event : GetAllEventsData()) {
    if (event->TargetObject != int(thing.UniqueObjectTag) || !event->LocalPlayer) continue;
    // Goes only into the counter of the running match and isn't saved. The event below is raised
    // for each matching tournament.
    ++event->LocalPlayer->TempCounter;
    OnCollectItem.Raise(thing);
  }
}

void LiveOpsEventScheduler::OnGameOver(const std::vector<LiveOpsTournamentsResourceData>& items, bool areKept) {
  // Set on both ways out, so that the return home doesn't take the match for one that was left.
  m_isMatchCounted = true;
  if (!areKept) return ResetAllTempCounters();
  for (const LiveOpsTournamentsResourceData& item : items) ApplyScoreReward(item.resourceType, item.amount);
}

std::vector<LiveOpsTournamentsResourceData> LiveOpsEventScheduler::GetAllTempRewards() const {
  std::vector<LiveOpsTournamentsResourceData> rewards;
  // One that wasn't joined gives an empty element instead of none, so positions match those of
  // GetAllEventsData.
  for (const LiveOpsEventDataPtr& event : GetAllEventsData())
    rewards.push_back(event->LocalPlayer
                          ? LiveOpsTournamentsResourceData{event->LiveOpsTournamentsResourceType, event->LocalPlayer->TempCounter}
                          : LiveOpsTournamentsResourceData{});
  return rewards;
}

void LiveOpsEventScheduler::AddScore(LiveOpsEventData& event, int amount, bool incrementalClaiming) {
  LiveOpsPlayerData& player = *event.LocalPlayer;
  // Added in 64 bits and capped, because the sum could pass the range of an int, for one after
  // DebugWinAllEvents has set the highest score.
  player.EventScore = int(std::min<int64_t>(int64_t(player.EventScore) + amount, INT32_MAX));
  // With 5 claimed and an amount of 3, incremental claiming gives 8; otherwise only the latest 3
  // remain.
  player.ClaimedAmount = incrementalClaiming ? player.ClaimedAmount + amount : amount;
  Brindle::TrackCustomEvent("live_ops_event_score",
                            {{"event_name", event.EventId}, {"score_diff", amount}, {"total_score", player.EventScore}}, "custom");
}

void LiveOpsEventScheduler::UpdateEventScore(float multiplier, bool incrementalClaiming, bool save) {
  bool isChanged = false;
  for (const LiveOpsEventDataPtr& event : GetAllEventsData()) {
    if (!event->LocalPlayer || event->LocalPlayer->TempCounter < 1) continue;
    // The fraction is cut off: 7 things at 1.5 give 10. TempCounter stays as it is, so a further
    // call adds it again unless it is reset in between.
    AddScore(*event, int(float(event->LocalPlayer->TempCounter) * multiplier), incrementalClaiming);
    isChanged = true;
  }
  if (isChanged && save) Save();
}

void LiveOpsEventScheduler::ResetAllTempCounters() {
  if (!initialized) return;
  for (const LiveOpsEventDataPtr& event : GetAllEventsData())
    if (event->LocalPlayer) event->LocalPlayer->TempCounter = 0;
  Save();
}

void LiveOpsEventScheduler::ApplyScoreReward(LiveOpsTournamentsResourceType type, int amount) {
  bool isChanged = false;
  for (const LiveOpsEventDataPtr& event : GameData::LiveOpsData()->Events) {  // also before they are set up
    // The check for null is needed because this reads the stored list directly, possibly before
    // SetupEvents has cleaned it. Each joined tournament of the type gets the full amount.
    if (!event || !event->LocalPlayer || amount <= 0 || event->LiveOpsTournamentsResourceType != type) continue;
    AddScore(*event, amount, false);
    isChanged = true;
  }
  if (isChanged) Save();
}

// ---- The prize

// The tournament's state and its prize are stored together, so nothing is paid twice or lost.
Task<> LiveOpsEventScheduler::CollectEventsReward(const LiveOpsEventConfig& config, RewardsTransactionInfo info) {
  LiveOpsEventDataPtr event;
  // The lookup updates the states first, so one that has just run out is already Finished here.
  // One already collected ends here and isn't paid again.
  if (!TryGetEventDataFor(config, event) || event->CurrentState() != Phase::Finished) co_return;
  if (event->HasWon()) {
    int index = 0;
    PlayersRank(*event, index);
    // After HasWon the index is 0, since PlayersRank puts the player before his equals. A config
    // without rewards gives an empty prize, and the tournament still becomes Collected.
    const LiveOpsEventRewardData reward = index < int(config.RewardData.size()) ? config.RewardData[index] : LiveOpsEventRewardData();
    if (const auto inventory = InventoryService(); inventory && !reward.IsEmpty()) {
      const std::vector<ResourceData> prizes{{ResourceType::Coins, reward.Coins}, {ResourceType::Gems, reward.Gems}};
      const Ptr<InventoryTransaction> transaction = inventory->StartTransaction(
          InventoryTransactionPlacement::liveops_event, InventoryTransactionSubPlacement::LIVE_OPS_TOURNAMENTS, event->EventId,
          {{"event_name", event->EventId}, {"event_type", InventoryTransactionSubPlacement::LIVE_OPS_TOURNAMENTS}});
      // Kept because the transaction for the multiplied part refers to this one by its id.
      const std::string id = transaction->TrackingData.TransactionId;
      for (const ResourceData& prize : prizes)
        if (prize.amount > 0) transaction->AddResource(prize);
      transaction->FinishTransaction();
      // The plain prize has been paid in full above, so only what the multiplier adds goes into
      // the second transaction.
      if (info.RewardsMultiplier > 1) {
        const Ptr<InventoryTransaction> more = InventoryTransactionUtils::StartTransactionMultiplyingPreviousReward(*inventory, info, {id});
        for (const ResourceData& prize : prizes)
          if (const int extra = ExtraAmount(prize.amount, info.RewardsMultiplier); extra > 0) more->AddResource(prize.resourceType, extra);
        more->FinishTransaction();
      }
    }
  }
  // Reached by losers too. Nothing is awaited between the check for Finished and this line, so no
  // other coroutine on the same thread can come between payment and state.
  event->SetCurrentState(Phase::Collected);
  Save();
  CancelNotifications(config, true);
  // Raised last, so that listeners already find the state Collected and saved.
  OnCollectEventReward.Raise();
}

// ---- For developers

void LiveOpsEventScheduler::ResetPersistedData() { GameData::ForceLiveOpsData(std::make_shared<LiveOpsPersistedData>()); }
void LiveOpsEventScheduler::ResetEvents() { GameData::ClearAllLiveEvents(); }
// No opponent can pass the highest int, and an end an hour ago lets the next UpdateEvents finish
// those in progress, which also saves them.
void LiveOpsEventScheduler::DebugWinAllEvents() {
  for (const LiveOpsEventDataPtr& event : GetAllEventsData()) {
    if (!event->LocalPlayer) continue;
    event->LocalPlayer->EventScore = INT32_MAX;
    event->EndDateSerializable = LiveOpsEventData::WriteDate(Now() - Duration::FromSeconds(3600));
  }
}

}  // namespace game

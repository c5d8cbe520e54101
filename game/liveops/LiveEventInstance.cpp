#include "game/liveops/LiveEventInstance.h"

#include <limits>
#include <random>

#include "engine/base/Format.h"
#include "engine/base/Raised.h"
#include "engine/base/Wait.h"
#include "engine/scene/SceneObject.h"
#include "game/core/LogChannels.h"
#include "game/economy/InventoryService.h"
#include "game/economy/RewardsClaim.h"
#include "game/liveops/LiveEventUtils.h"
#include "game/liveops/LiveEventWidget.h"
#include "game/player/GameData.h"

namespace game {

using Instance = LiveEventInstance;
static const Duration None{}, Endless{std::numeric_limits<int64_t>::max()};

Instance::LiveEventInstance(Ptr<LiveEventConfig> config, Ptr<ITimeService> timeService, Ptr<InventoryService> inventoryService,
                            std::string eventType)
    : EventConfig(std::move(config)),
      EventType(std::move(eventType)),
      m_timeService(std::move(timeService)),
      m_inventoryService(std::move(inventoryService)),
      m_analyticsProvider(EventType) {
  m_fsm.OnStateChanged.Add(this, [this](game::LiveEventState previous, game::LiveEventState next) { OnFSMStateChanged(previous, next); });
  GameData::OnEraseAllData().Add(this, [this] {
    OnResetPersistedData();
    m_endDate.reset();
  });
  if (!EventConfig->Damage.empty()) m_forceDeactivationCondition = true;  // told when it was read
}

Task<> Instance::Initialize() {
  const Token token = m_cancellationTokenSource;
  if (co_await Quietly(Until([this] { return m_timeService->IsTimeValidEnough(); }, token))) co_return;
  MoveFromFuture();
  do {
    Guard("the event " + EventConfig->Id, [&] { TriggerUpdateState(); });
    m_initialized = true;
  } while (!co_await Quietly(Delay(FSMUpdateInterval / 1000.0, Clock::Scaled, token)));
}

// What was stored while the clock ran ahead would keep the event away until then.
void Instance::MoveFromFuture() {
  LiveEventPersistedData& data = EventPersistedData();
  const DateTime now = CurrentTimeReference();
  data.CooldownStartTime = std::min(data.CooldownStartTime, now);
  if (data.StartTime <= now || data.StartTime == DateTime::Max()) return;
  if (data.State == LiveEventState::Locked || data.State == LiveEventState::NotStarted)
    data.State = LiveEventState::Deactivated;  // from there the calendar is asked again
  else
    data.StartTime = now;
}

void Instance::Dispose() {
  OnDisposed.Raise();
  m_cancellationTokenSource.Cancel();
  SavePersistentData();
  m_fsm.OnStateChanged.RemoveAll(this);
  GameData::OnEraseAllData().RemoveAll(this);
}

DateTime Instance::CurrentTimeReference() const {
  return EventConfig->TimeReference == TimeReference::UTC ? m_timeService->CurrentDateTimeUtc() : m_timeService->CurrentDateTimeLocal();
}

void Instance::OnFSMStateChanged(game::LiveEventState previousState, game::LiveEventState newState) {
  m_previousState = previousState;
  OnStateChanged.Raise(previousState, newState);
  SavePersistentData();
}

// ---- The course of an iteration

void Instance::SetupInitialPersistentValues() {
  m_endDate.reset();
  m_wasAnnounced = false;
  LiveEventPersistedData& data = EventPersistedData();
  data.Id = EventConfig->Id;
  data.UniqueId.clear();
  data.EventIterationJoined = false;
  data.StartTime = DateTime::Max();
  data.CooldownStartTime = DateTime();
  data.PendingAcknowledges.clear();
  if (CheckDeactivationCondition()) return;

  // After a joined iteration the next one begins at once; else the calendar decides.
  const DateTime now = CurrentTimeReference();
  std::string errorMessage;
  const bool goesOn = data.TimesJoined > 0 && m_previousState != LiveEventState::Deactivated;
  data.StartTime = goesOn ? now : LiveEventUtils::CalculateEventStartTime(*EventConfig, now, errorMessage);
  const std::string clock = EnumName(EventConfig->TimeReference);
  LogDebug(Format("SetupInitialPersistentValues: startTime={0} {1}, ", data.StartTime, clock) +
           Format("announcementTime={0} {1}, ", data.StartTime - EventConfig->MaxTimeToAnnounce, clock) +
           Format("currentTime={0} {1}, errorMessage={2}", now, clock, errorMessage));
  if (LiveEventDebugModule& debug = EventDebugModule(); debug.OverrideEventStartDate) {
    debug.ForcedEventStartDate = now;
    debug.ForcedEventCooldownDateTime = DateTime();
  }
  if (data.StartTime != DateTime::Max() && GetEndDate() <= data.StartTime) {  // it would begin and end for ever
    errorMessage = "It ends when it starts.";
    data.StartTime = DateTime::Max();
    m_endDate.reset();
  }
  if (data.StartTime == DateTime::Max()) {
    const std::string text =
        "SetupInitialPersistentValues: Deactivating event due to parameters to set start time for event Id=" + EventConfig->Id +
        ", errorMessage=" + errorMessage;
    if (LiveEventUtils::GetNextDateEventNotAvailableOnDayOfWeek(*EventConfig, now) <= now) {  // no day of its
      m_closedOn = now.Date();
      LogDebug(text);
    } else {
      m_forceDeactivationCondition = true;
      LogError(text);
    }
    return TriggerUpdateState();
  }
  data.PendingAcknowledges = EventConfig->AcknowledgeTypesList;
}

static std::string NewUniqueId() {  // 32 hexadecimal digits in groups, the same ones never come again
  std::random_device device;
  std::string id;
  for (const int digits : {8, 4, 4, 4, 12}) {
    if (!id.empty()) id += '-';
    for (int i = 0; i < digits; ++i) id += "0123456789abcdef"[device() % 16];
  }
  return id;
}

void Instance::JoinEvent() {
  LiveEventPersistedData& data = EventPersistedData();
  data.UniqueId = NewUniqueId();
  data.EventIterationJoined = true;
  ++data.TimesJoined;
  m_analyticsProvider.SetUniqueId(data.UniqueId);
  m_analyticsProvider.TrackOnJoin();
  TriggerUpdateState();
}

void Instance::MarkAsAnnounced() {
  if (!std::exchange(m_wasAnnounced, true)) SchedulingChanged.Raise();
}

void Instance::RegisterEventAcknowledge() {
  EventPersistedData().PendingAcknowledges.clear();
  SavePersistentData();
  TriggerUpdateState();
  AcknowledgeUpdated.Raise();
}

// ---- Rewards

void Instance::SetupCollectRewardsLimitTime() {
  LiveEventPersistedData& data = EventPersistedData();
  if (data.CollectRewardsLimitTime != DateTime()) return;
  const int64_t hours = EventConfig->MaxHoursToCollectRewards;
  data.CollectRewardsLimitTime =
      hours < 1 ? DateTime::Max() : CurrentTimeReference() + Duration{std::min<int64_t>(hours, 1e7) * 36'000'000'000};
  SavePersistentData();
}

void Instance::ClearRewards(bool savePersistently) {
  EventPersistedData().PendingRewards.clear();
  EventPersistedData().ArePendingRewardsGiven = false;
  m_unseenGains = nullptr;  // they fly to their counters
  if (savePersistently) SavePersistentData();
}

void Instance::Grant(std::vector<Ptr<IReward>> rewards, const std::string& subPlacement) {
  RewardsClaim claim{std::move(rewards)};
  claim.InventoryTransactionPlacement = InventoryTransactionPlacement::liveops_event;
  claim.InventorySubPlacement = subPlacement;
  claim.InventoryPlacementId = EventPersistedData().UniqueId;
  claim.OnGranted = [this] { SavePersistentData(); };
  claim.Grant(*m_inventoryService);
}

void Instance::ClaimPendingRewards() {
  if (!HasPendingRewards()) return;
  LiveEventPersistedData& data = EventPersistedData();
  if (data.ArePendingRewardsGiven) {
    ClearRewards(true);
  } else if (CurrentTimeReference() >= data.CollectRewardsLimitTime) {
    return LogChannels::LiveOps.LogError("[LiveEvenTInstance] ClaimEvent: collect rewards limit time has been reached. ");
  } else {
    Grant(std::exchange(data.PendingRewards, {}), InventoryTransactionSubPlacement());  // whoever hears of them can't claim them again
  }
  TriggerUpdateState();
}

void Instance::GivePendingRewards() {
  if (m_unseenGains) return;
  LiveEventPersistedData& data = EventPersistedData();
  if (!std::exchange(data.ArePendingRewardsGiven, true)) Grant(data.PendingRewards, InventoryTransactionSubPlacement());
  RewardsClaim shownLater{data.PendingRewards};
  shownLater.HoldBack(*m_inventoryService);
  m_unseenGains = shownLater.Unseen;
}

void Instance::CompleteMilestone(bool handleRewards, const std::string& rewardsSource, float rewardsMultiplier) {
  LiveEventPersistedData& data = EventPersistedData();
  if (handleRewards && data.CurrentMilestoneIndex < int(EventConfig->EventMilestonesMetadata.size())) {
    const BaseEventMilestone& milestone = EventConfig->EventMilestonesMetadata[data.CurrentMilestoneIndex];
    auto rewards = RewardsListParser::RewardsFromDictionary(milestone.rewards, rewardsSource, rewardsMultiplier);
    if (milestone.claimRewards && !rewards.empty())
      Grant(std::move(rewards), EventType);
    else
      data.PendingRewards.insert(data.PendingRewards.end(), rewards.begin(), rewards.end());
  }
  ++data.CurrentMilestoneIndex;
  if (CheckEndConditions()) TriggerUpdateState();
}

// ---- When

DateTime Instance::GetStartDate() const {
  const LiveEventDebugModule& debug = EventDebugModule();
  return debug.OverrideEventStartDate ? debug.ForcedEventStartDate : EventPersistedData().StartTime;
}

DateTime Instance::GetEndDate() const {
  if (m_endDate) return *m_endDate;
  const LiveEventConfig& config = *EventConfig;
  DateTime end = DateTime::Max();
  if (config.Duration > None || config.EndDate > 0 || config.AvailableOnDays.size() < LiveEventUtils::DAYS_IN_WEEK) {
    const DateTime start = GetStartDate();
    end = start + config.Duration;
    if (!EventDebugModule().OverrideEventStartDate && start < DateTime::Max()) {
      const DateTime from = std::max(start, CurrentTimeReference());
      end = std::min({end, config.CalendarEndDate, LiveEventUtils::GetNextDateEventNotAvailableOnDayOfWeek(config, from)});
    }
  }
  LogDebug(Format("GetEndDate: m_endDate={0}", end));
  m_endDate = end;
  return end;
}

static Duration NotNegative(Duration duration) { return std::max(duration, None); }

Duration Instance::GetRemainingTime() const {
  const game::LiveEventState state = State();
  if (state == LiveEventState::Finished || state == LiveEventState::WaitingAcknowledge || state == LiveEventState::Cooldown) return None;
  const DateTime end = GetEndDate();
  return end > DateTime() && end < DateTime::Max() ? end - CurrentTimeReference() : Endless;
}

Duration Instance::GetRemainingCooldownTime() const {
  const LiveEventDebugModule& debug = EventDebugModule();
  if (State() != LiveEventState::Cooldown || debug.SkipCooldown) return None;
  if (debug.ForcedEventCooldownDateTime != DateTime()) return NotNegative(debug.ForcedEventCooldownDateTime - CurrentTimeReference());
  if (EventConfig->Cooldown <= None) return None;
  return NotNegative(EventPersistedData().CooldownStartTime + EventConfig->Cooldown - CurrentTimeReference());
}

Duration Instance::GetRemainingAnnouncementTime() const {
  return State() == LiveEventState::NotStarted ? GetStartDate() - CurrentTimeReference() : None;
}

void Instance::ForgetDates() {
  m_endDate.reset();
  SchedulingChanged.Raise();
}

// ---- What holds

bool Instance::CheckDeactivationCondition() const {
  return !EventConfig->IsActive || m_forceDeactivationCondition || (m_closedOn && *m_closedOn == CurrentTimeReference().Date());
}

bool Instance::CheckActivationCondition() const {
  return !CheckDeactivationCondition() && !CheckMaxTimesToJoinReached() &&
         LiveEventUtils::IsEndDateFarEnoughToPlay(*EventConfig, CurrentTimeReference(), false);
}

bool Instance::CheckValidEvent() const {
  const bool canPlay = EventPersistedData().EventIterationJoined || !CheckMaxTimesToJoinReached();  // the last time counts, too
  return canPlay && !CheckEndDateReached() && !CheckDeactivationCondition();
}
bool Instance::CheckEndDateReached() const { return GetRemainingTime() <= None; }

bool Instance::CheckMaxTimesToJoinReached() const {
  return EventConfig->MaxTimesToJoin >= 1 && EventPersistedData().TimesJoined >= EventConfig->MaxTimesToJoin;
}

bool Instance::CheckNextEventIterationPossible() const {
  return !CheckMaxTimesToJoinReached() && LiveEventUtils::IsEndDateFarEnoughToPlay(*EventConfig, CurrentTimeReference(), true);
}

bool Instance::CheckUnlockConditions() const {
  if (CheckDeactivationCondition()) return false;
  return EventDebugModule().OverrideUnlockConditions || m_unlockConditionsResolver.Resolve(EventConfig->UnlockConditionsDictionary);
}

bool Instance::IsCurrentlyBetweenValidDates() const {
  const DateTime now = CurrentTimeReference();
  return now > EventConfig->CalendarStartDate && now < EventConfig->CalendarEndDate && CheckStartDateReached() && !CheckEndDateReached();
}

bool Instance::CheckCanBeAnnounced() const { return CurrentTimeReference() + EventConfig->MaxTimeToAnnounce >= GetStartDate(); }

bool Instance::CheckEndConditions() const {
  return EventPersistedData().CurrentMilestoneIndex >= int(EventConfig->EventMilestonesMetadata.size());
}

bool Instance::HasAnyProgress() const {
  const LiveEventPersistedData& data = EventPersistedData();
  return HasPendingRewards() || data.EventIterationJoined || data.Rank > 0;
}

bool Instance::CheckCooldownFinished(bool triggerUpdateIfFinished) {
  if (GetRemainingCooldownTime() > None) return false;
  if (triggerUpdateIfFinished) TriggerUpdateState();
  return true;
}

// ---- At home

bool Instance::ShouldShowWidget() const {
  const game::LiveEventState state = State();
  if (CheckDeactivationCondition() || state <= LiveEventState::Init || state == LiveEventState::Deactivated) return false;
  if (state == LiveEventState::Locked && !EventConfig->ShowWidgetWhenLocked) return false;
  return GameData::CurrentLevelIndex() + 1 >= EventConfig->ShowWidgetAtLevel;
}

Task<> Instance::InitHomeView() {
  if (m_initializingHomeView) co_return;
  const Raised raised(m_initializingHomeView);
  DestroyWidget();
  if (co_await Quietly(Until([this] { return m_initialized; }, m_cancellationTokenSource)) || !ShouldShowWidget()) co_return;
  HomeScreenWidgetInstance = CreateWidget();
  if (HomeScreenWidgetInstance) HomeScreenWidgetInstance->Gone.Add(this, &Instance::OnWidgetDestroyed);
}

void Instance::DestroyWidget() {
  if (HomeScreenWidgetInstance) Destroy(HomeScreenWidgetInstance->object);
  HomeScreenWidgetInstance = nullptr;
}

std::string Instance::GetUnlockConditionString() const {
  return m_unlockConditionsResolver.GetUnlockConditionsString(EventConfig->UnlockConditionsDictionary);
}

// ---- For developers

void Instance::LogDebug(const std::string& message) const {
  LogChannels::LiveOps.LogDebug("[" + EventType + "] [" + EventConfig->Id + "] " + message);
}

void Instance::LogError(const std::string& message, bool throwException) const {
  const std::string text = "[" + EventType + "] [" + EventConfig->Id + "] " + message;
  LogChannels::LiveOps.LogError(text);
  if (throwException) throw Error(text);
}

void Instance::DEBUG_EndInstance(int inSeconds, int cooldownSeconds) {
  LiveEventDebugModule& debug = EventDebugModule();
  const DateTime end = CurrentTimeReference() + Duration::FromSeconds(inSeconds);
  debug.OverrideEventStartDate = true;
  debug.ForcedEventStartDate = end - EventConfig->Duration;
  debug.ForcedEventCooldownDateTime = end + Duration::FromSeconds(cooldownSeconds);
  ForgetDates();
}

void Instance::DEBUG_RestartMilestone(bool restartFSM) {
  LiveEventDebugModule& debug = EventDebugModule();
  debug.OverrideEventStartDate = true;
  debug.ForcedEventStartDate = CurrentTimeReference();
  debug.ForcedEventCooldownDateTime = DateTime();
  debug.RestartFSM = restartFSM;
  ForgetDates();
}

void Instance::DEBUG_RestartInstance() {
  LiveEventPersistedData& data = EventPersistedData();
  data.CurrentMilestoneIndex = data.TimesJoined = data.Rank = 0;
  data.StartTime = data.CooldownStartTime = DateTime();
  data.PendingRewards.clear();
  data.PendingAcknowledges.clear();
  data.EventIterationJoined = false;
  EventDebugModule().RestartFSM = true;
  EventDebugModule().Reset();
  m_endDate.reset();
}

void Instance::DEBUG_ClearStartAndEndOverrides() {
  EventDebugModule().OverrideEventStartDate = false;
  EventDebugModule().ForcedEventCooldownDateTime = DateTime();
  ForgetDates();
}

void Instance::DEBUG_SkipCooldown() {
  EventPersistedData().CooldownStartTime = EventDebugModule().ForcedEventCooldownDateTime = DateTime();
}

}  // namespace game

#pragma once
#include <optional>

#include "engine/base/Token.h"
#include "game/liveops/LiveEventAnalyticsProvider.h"
#include "game/liveops/LiveEventDebugModule.h"
#include "game/liveops/LiveEventFSM.h"
#include "game/liveops/UnlockConditionsResolver.h"
#include "game/system/ITimeService.h"

namespace game {

class InventoryService;
class LiveEventWidget;
class UnseenGains;

// One recurring event: asks its calendar, keeps what the player has reached and won, and updates its state every second.
// Whoever derives from it holds the stored record.
class LiveEventInstance : public virtual Object {
public:
  static constexpr int FSMUpdateInterval = 1000;  // milliseconds
  LiveEventInstance(Ptr<LiveEventConfig>, Ptr<ITimeService>, Ptr<InventoryService>, std::string eventType);
  virtual void Dispose();

  Event<LiveEventState, LiveEventState> OnStateChanged;  // the previous one, the new one
  Event<> OnDisposed, AcknowledgeUpdated, SchedulingChanged;
  const Ptr<LiveEventConfig> EventConfig;
  const std::string EventType;
  Ref<LiveEventWidget> HomeScreenWidgetInstance;

  virtual LiveEventPersistedData& EventPersistedData() = 0;
  const LiveEventPersistedData& EventPersistedData() const { return const_cast<LiveEventInstance*>(this)->EventPersistedData(); }
  virtual void SavePersistentData() = 0;
  virtual LiveEventDebugModule& EventDebugModule() = 0;
  const LiveEventDebugModule& EventDebugModule() const { return const_cast<LiveEventInstance*>(this)->EventDebugModule(); }
  LiveEventState State() const { return EventPersistedData().State; }
  DateTime CurrentTimeReference() const;  // what this event calls now
  bool IsInitialized() const { return m_initialized; }
  LiveEventAnalyticsProvider& Analytics() { return m_analyticsProvider; }
  void TriggerUpdateState() { m_fsm.UpdateState(CurrentTimeReference()); }

  // ---- What the player does
  virtual void JoinEvent();
  void RegisterEventAcknowledge();  // he has seen how it ended, so whatever else would tell him needn't
  void CompleteMilestone(bool handleRewards, const std::string& rewardsSource, float rewardsMultiplier);
  void ClaimPendingRewards();  // whole, or not at all
  void GivePendingRewards();   // by themselves: they stay pending until the player has seen them

  // ---- When
  DateTime GetStartDate() const, GetEndDate() const;
  Duration GetRemainingTime() const;  // the maximum: it has no end
  Duration GetRemainingCooldownTime() const, GetRemainingAnnouncementTime() const;

  // ---- What holds
  bool IsEventEndedAcknowledged() const { return EventPersistedData().PendingAcknowledges.empty(); }
  bool HasPendingRewards() const { return !EventPersistedData().PendingRewards.empty(); }
  bool CheckDeactivationCondition() const, CheckActivationCondition() const, CheckValidEvent() const, CheckEndDateReached() const;
  bool CheckMaxTimesToJoinReached() const, CheckNextEventIterationPossible() const, CheckUnlockConditions() const;
  bool CheckStartDateReached() const { return GetStartDate() < CurrentTimeReference(); }
  bool IsCurrentlyBetweenValidDates() const;
  bool WasAnnounced() const { return m_wasAnnounced; }
  bool CheckCanBeAnnounced() const;
  virtual bool CheckEndConditions() const;
  virtual bool HasAnyProgress() const;
  virtual bool CheckCooldownFinished(bool triggerUpdateIfFinished);

  // ---- For the machine
  virtual void SetupInitialPersistentValues();
  void SetupCollectRewardsLimitTime(), ClearRewards(bool savePersistently), MarkAsAnnounced();
  void LogDebug(const std::string&) const, LogError(const std::string&, bool throwException = false) const;

  // ---- At home
  virtual bool ShouldShowWidget() const;
  Task<> InitHomeView();
  std::string GetUnlockConditionString() const;

  // ---- For developers
  void DEBUG_EndInstance(int inSeconds, int cooldownSeconds), DEBUG_RestartInstance(), DEBUG_ClearStartAndEndOverrides(),
      DEBUG_SkipCooldown();
  virtual void DEBUG_RestartMilestone(bool restartFSM);

protected:
  Task<> Initialize();  // for the end of the last constructor: begins once the clock can be trusted
  virtual void OnResetPersistedData() = 0;
  virtual void OnFSMStateChanged(LiveEventState previousState, LiveEventState newState);
  virtual Ref<LiveEventWidget> CreateWidget() = 0;  // none: this isn't the home
  virtual std::string InventoryTransactionSubPlacement() const = 0;
  void DestroyWidget();
  const Ptr<ITimeService> m_timeService;
  const Ptr<InventoryService> m_inventoryService;
  bool m_forceDeactivationCondition = false;  // for the rest of the run
  std::optional<DateTime> m_closedOn;         // a day on which it isn't held
  LiveEventFSM m_fsm{*this};

private:
  void Grant(std::vector<Ptr<IReward>>, const std::string& subPlacement);
  void ForgetDates(), MoveFromFuture();
  void OnWidgetDestroyed() { HomeScreenWidgetInstance = nullptr; }
  UnlockConditionsResolver m_unlockConditionsResolver;
  LiveEventAnalyticsProvider m_analyticsProvider;
  CancelSource m_cancellationTokenSource;
  std::shared_ptr<UnseenGains> m_unseenGains;  // of what was given already
  mutable std::optional<DateTime> m_endDate;   // once asked for
  bool m_initialized = false, m_initializingHomeView = false, m_wasAnnounced = false;
  LiveEventState m_previousState = LiveEventState::Undefined;
};

}  // namespace game

#pragma once
#include "game/core/Singleton.h"
#include "game/economy/InventoryService.h"
#include "game/economy/LiveOpsTournamentScores.h"
#include "game/economy/RewardsTransactionInfo.h"
#include "game/liveops/LiveOpsConfig.h"
#include "game/player/LiveOpsPersistedData.h"
#include "game/system/ITimeService.h"

namespace game {

class FallingObject;
class GameStateController;
enum class GameStateLegacy;

using LiveOpsEventDataPtr = std::shared_ptr<LiveOpsEventData>;

// What the screens of the tournaments need.
struct ILiveOpsEventScheduler {
  virtual ~ILiveOpsEventScheduler() = default;
  virtual bool LiveOpsEventActive() const = 0;
  virtual Ptr<ITimeService> TimeService() const = 0;
  virtual Ptr<game::InventoryService> InventoryService() const = 0;
  virtual bool TryStartEvent(const LiveOpsEventConfig&, LiveOpsEventDataPtr& startedEvent) = 0;
  virtual bool TryGetEventDataFor(const LiveOpsEventConfig&, LiveOpsEventDataPtr&) = 0;                    // false: with an empty one
  virtual Duration TimeLeftFor(const LiveOpsEventData&) const = 0;                                         // negative once it is over
  virtual Duration CooldownLeftFor(const LiveOpsEventConfig&) const = 0;                                   // until the next day
  virtual std::vector<LiveOpsPlayerData> PlayersRank(LiveOpsEventData&, int& localPlayerIndex) const = 0;  // the best first
  virtual int LocalPlayerRank(LiveOpsEventData&) const = 0;                                                // from 1
  virtual Task<> CollectEventsReward(const LiveOpsEventConfig&, RewardsTransactionInfo) = 0;
};

struct LiveOpsEventFactory {
  static LiveOpsEventDataPtr CreateEmptyEventData();
};

// Runs the tournaments: who takes part, what they have, when it is over and what it brings. It lives as long as the program, since what
// is eaten in a match counts at home. Opponents are made up: their scores follow from a few numbers and the time that has passed.
class LiveOpsEventScheduler : public SingletonMBNotDestroyable<LiveOpsEventScheduler>,
                              public ILiveOpsEventScheduler,
                              public ILiveOpsTournamentScores {
public:
  Event<FallingObject&> OnCollectItem;  // the player has eaten one that counts
  Event<> OnSetupEvents, OnTerminateEvent, OnCollectEventReward;

  static Ptr<LiveOpsEventsRemoteConfig> RemoteConfig();
  static std::string CollectEventTypeId();
  bool LiveOpsEventActive() const override;
  bool Enabled() const override;  // in this match, too
  Ptr<ITimeService> TimeService() const override;
  Ptr<game::InventoryService> InventoryService() const override;
  LiveOpsEventDataPtr TodayReadyToStartEvent();  // none: there is none
  bool IsLiveOpsEventAvailable() { return bool(TodayReadyToStartEvent()); }

  bool TryStartEvent(const LiveOpsEventConfig&, LiveOpsEventDataPtr& startedEvent) override;
  // First ends what is over and makes today's hunts, and saves both. The empty one for a hunt that isn't held is never saved.
  bool TryGetEventDataFor(const LiveOpsEventConfig&, LiveOpsEventDataPtr&) override;
  Duration TimeLeftFor(const LiveOpsEventData&) const override;
  Duration CooldownLeftFor(const LiveOpsEventConfig&) const override;
  std::vector<LiveOpsPlayerData> PlayersRank(LiveOpsEventData&, int& localPlayerIndex) const override;
  int LocalPlayerRank(LiveOpsEventData&) const override;
  Task<> CollectEventsReward(const LiveOpsEventConfig&, RewardsTransactionInfo) override;

  void OpenedEventWindow(const LiveOpsEventConfig&);
  void IncrementHomeScreenCounter(const std::string& eventId);
  void TerminateEvent(const LiveOpsEventDataPtr&);
  std::vector<LiveOpsEventDataPtr> GetAllEventsData() const;
  std::vector<LiveOpsEventDataPtr> GetAllEventDataInProgress() const;
  std::vector<LiveOpsEventConfigPtr> GetAllEventsConfigs() const, GetAllEventsConfigsInProgress() const;
  static std::string GetAnalyticsEventNameFor(const std::string& eventId) { return eventId; }
  void RegisterForOnSetupEvents(Handler<> action);  // at once when that has happened

  // ---- In a match
  std::vector<LiveOpsTournamentsResourceData> GetAllTempRewards() const override;
  void UpdateEventScore(float multiplier, bool incrementalClaiming, bool save) override;
  void ResetAllTempCounters() override;
  void ApplyScoreReward(LiveOpsTournamentsResourceType, int amount) override;
  void OnGameOver(const std::vector<LiveOpsTournamentsResourceData>& items, bool areKept);  // until home they can still be doubled

  // ---- Opponents
  static std::vector<LiveOpsPlayerData> GetRandomBots(int count, int targetScore, int durationInSeconds);
  static LiveOpsPlayerData GetRandomLiveOpsPlayerData(float minScorePerHour, float maxScorePerHour, int targetScore);
  int CalculateBotScore(const LiveOpsEventData&, const LiveOpsPlayerData& bot, Duration timePassed) const;

  // ---- Notifications
  void ScheduleEventReminderNotifications(const LiveOpsEventData&, const LiveOpsEventConfig&);
  void ScheduleLastChanceNotification(const LiveOpsEventData&, const LiveOpsEventConfig&);
  void ScheduleFinishedEventNotification(const LiveOpsEventData&, const LiveOpsEventConfig&);
  void ScheduleEventStartNotification(const LiveOpsEventData&, const LiveOpsEventConfig&);  // of the next one
  void ScheduleEventTeasingNotifications(const LiveOpsEventConfig&, LiveOpsEventData&);
  void OnBeforeNotificationSchedule();
  static void CancelNotifications(const LiveOpsEventConfig&, bool isOver);  // that it waits to be joined, or for its result to be seen

  // ---- For developers
  void ResetPersistedData(), ResetEvents(), DebugWinAllEvents(), DebugScheduleAllEventNotifications();

private:
  void OnInitialize() override;
  void OnStarted() override { Init(); }
  void Init();
  Task<> FindToday();
  void SetupEvents();
  void GetOrCreateTodayLiveOpsEvents();  // each of today's hunts that isn't stored yet is made, ready to start, and saved
  void UpdateEvents();
  void OnCollect(int holeId, FallingObject&);
  void OnGameStateChanged(Ref<GameStateController>, GameStateLegacy previous);
  void AddScore(LiveOpsEventData&, int amount, bool incrementalClaiming);
  DateTime Now() const { return TimeService()->CurrentDateTimeUtc(); }
  void Save() const;
  int64_t lastSecondUpdate = -1;
  bool initialized = false, m_isMatchCounted = true;
};

}  // namespace game

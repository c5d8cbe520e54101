/*
 * Holds the controller that picks the day's tournament buttons, and a mock scheduler that answers
 * the scheduler's interface with canned data. The two don't call each other. The day's lists are
 * static, so other code can read or watch them without a controller, while the buttons and the
 * flag belong to the instance.
 */
#pragma once
#include <map>
#include <optional>

#include "game/liveops/LiveOpsEventScheduler.h"

namespace game {

class LiveOpsDailyEventButtonBase;

// Knows which tournaments are today's, and shows their buttons at home.
class WeeklyEventsController : public SingletonMBDestroyable<WeeklyEventsController> {
public:
  static std::optional<std::vector<std::string>>& TodayEventIds();  // none: not known yet
  static std::vector<std::string>& TomorrowEventIds();
  static Event<>& OnCacheUpdated();
  static void SubscribeToOnCacheUpdated(const Handler<>& observer, bool callIfCacheIsAvailable);
  const std::vector<Ref<LiveOpsDailyEventButtonBase>>& EventButtons() const { return eventButtons; }
  DateTime CurrentDateTimeUtc() const;
  // Starts the task and doesn't wait for its end, so the buttons may change some frames after the
  // call.
  void EvaluateVisibility() { Start(Evaluate()); }
  static void UpdateCache();  // with each new day
  void DebugChangeDayOfWeek(int dayOfWeek);
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnDestroyNotQuitting() override;
  void OnGameStateChanged(Ref<GameStateController>, GameStateLegacy);
  Task<> Evaluate();
  void ShowButtons();
  std::vector<Ref<LiveOpsDailyEventButtonBase>> eventButtons;
  // Set while Evaluate waits and works, so that calls in between start no second run.
  bool m_evaluatingVisibility = false;
};

// Tournaments for trying the screens: one that ends soon, and is always won.
class MockLiveOpsEventScheduler : public SingletonMBDestroyable<MockLiveOpsEventScheduler>, public ILiveOpsEventScheduler {
public:
  bool LiveOpsEventActive() const override { return true; }
  Ptr<ITimeService> TimeService() const override { return TimeServiceStaticProvider::TimeService(); }
  Ptr<game::InventoryService> InventoryService() const override;
  bool TryStartEvent(const LiveOpsEventConfig&, LiveOpsEventDataPtr& startedEvent) override;
  bool TryGetEventDataFor(const LiveOpsEventConfig&, LiveOpsEventDataPtr&) override;
  Duration TimeLeftFor(const LiveOpsEventData&) const override;
  Duration CooldownLeftFor(const LiveOpsEventConfig&) const override;
  std::vector<LiveOpsPlayerData> PlayersRank(LiveOpsEventData&, int& localPlayerIndex) const override;
  // Counts from 1, while localPlayerIndex in PlayersRank counts from 0; both mean first place.
  int LocalPlayerRank(LiveOpsEventData&) const override { return 1; }
  Task<> CollectEventsReward(const LiveOpsEventConfig&, RewardsTransactionInfo) override;

private:
  void OnStarted() override { eventData = LiveOpsEventFactory::CreateEmptyEventData(); }
  void OnFrame() override;
  DateTime Now() const { return TimeService()->CurrentDateTimeUtc(); }
  LiveOpsEventDataPtr eventData;
  // No second of the clock is -1, so the first frame does its check.
  int64_t lastSecondUpdate = -1;
};

}  // namespace game

#pragma once
#include "engine/base/Task.h"
#include "game/economy/EconomyConfigs.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsClaim.h"
#include "game/system/ITimeService.h"

namespace game {

// When the last gift was taken, and how many were. All times are UTC.
class DailyRewardsDataController {
public:
  int TotalClaimedDays() const;
  void SetTotalClaimedDays(int);
  std::optional<DateTime> GetLastClaimDate() const;  // none: never
  void SetLastClaimDate(DateTime) const;
  DateTime NextClaimDate() const;
  Duration GetNextClaimDateTimeSpan(DateTime utcNow) const;  // never longer than a day ago
  bool IsAvailable(DateTime utcNow) const;
  void Claim(DateTime utcNow);
  void SetRewardIndex(int index, DateTime utcNow), SetCurrentRewardClaimable(DateTime utcNow);  // for developers
};

// A gift on each day that the player comes, in a cycle. Days that he misses cost nothing.
class DailyRewardsService : public Object, public virtual IService {
public:
  static constexpr const char *DailyRewardsTrackingKey = "daily_rewards", *DailyRewardsCurrentIndexTrackingKey = "daily_reward_day_",
                              *DailyRewardsDoubleTrackingKey = "double_daily_reward";
  static constexpr int NotificationHour = 9;
  DailyRewardsService(Ptr<DailyRewardsConfig>, Ptr<ITimeService>);
  void Dispose() override;

  bool IsActive() const { return m_initialized && m_config->IsActive && CycleLength() > 0; }  // not before the clock can be trusted
  Event<> Changed;                                                                            // after a claim, and once it is active

  int CycleLength() const { return int(m_config->Rewards.size()); }
  Duration GetTimeTillNext() const { return m_dataController.GetNextClaimDateTimeSpan(Now()); }
  bool HasAnyUnclaimedRewards() const { return IsActive() && m_dataController.IsAvailable(Now()); }
  std::string GetCurrentRewardTrackingId() const { return TrackingId(DailyRewardsCurrentIndexTrackingKey); }
  std::string GetDoubleTrackingId() const { return TrackingId(DailyRewardsDoubleTrackingKey); }
  bool IsLastDay() const { return Position() == CycleLength() - 1; }                                               // comes next
  bool IsCycleComplete() const { return TotalClaimedDays() > 0 && Position() == 0 && !HasAnyUnclaimedRewards(); }  // until tomorrow
  bool IsRewardPassed(int index) const { return Position() >= index; }
  bool IsRewardClaimed(int index) const;
  RewardsListParser::List GetRewards(int index) const;
  RewardsListParser::List GetCurrentRewards() const { return GetRewards(Position()); }
  RewardsClaim CreateClaim(std::optional<RewardsTransactionInfo> = {});  // granting it counts the day
  void Claim();
  void ScheduleNewNotification();  // about the gift that comes next

  DailyRewardsDataController& Data() { return m_dataController; }

private:
  void Initialize();
  int TotalClaimedDays() const { return m_dataController.TotalClaimedDays(); }
  int Position() const { return CycleLength() ? TotalClaimedDays() % CycleLength() : 0; }
  std::string TrackingId(const char* key) const { return std::string(key) + "_" + std::to_string(TotalClaimedDays()); }
  DateTime Now() const { return m_timeService->CurrentDateTimeUtc(); }
  Ptr<DailyRewardsConfig> m_config;
  Ptr<ITimeService> m_timeService;
  DailyRewardsDataController m_dataController;
  CancelSource m_disposeCancellationTokenSource;
  bool m_initialized = false;
};

}  // namespace game

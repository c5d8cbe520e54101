#include "game/economy/DailyRewardsService.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/publisher/LocalNotificationManager.h"

namespace game {

static constexpr const char *LastClaimedDateKey = "LastClaimedDate", *TotalClaimedDaysKey = "TotalClaimedDays";
static const Duration Day = Duration::FromDays(1);

int DailyRewardsDataController::TotalClaimedDays() const { return std::max(Preferences::GetInt(TotalClaimedDaysKey), 0); }
void DailyRewardsDataController::SetTotalClaimedDays(int days) { Preferences::Set(TotalClaimedDaysKey, days); }

std::optional<DateTime> DailyRewardsDataController::GetLastClaimDate() const {
  const std::string text = Preferences::GetText(LastClaimedDateKey);
  DateTime date;
  if (!DateTime::TryParse(text, "o", date) && !DateTime::TryParse(text, date)) return {};
  return date;
}

void DailyRewardsDataController::SetLastClaimDate(DateTime date) {
  Preferences::Set(LastClaimedDateKey, date.Text("o", Culture::Invariant()));
}

DateTime DailyRewardsDataController::NextClaimDate() const {
  const std::optional<DateTime> last = GetLastClaimDate();
  return last ? last->Date() + Day : DateTime();
}

Duration DailyRewardsDataController::GetNextClaimDateTimeSpan(DateTime utcNow) const { return NextClaimDate() - utcNow; }

bool DailyRewardsDataController::IsAvailable(DateTime utcNow) const {
  const std::optional<DateTime> last = GetLastClaimDate();
  return !last || utcNow.Date() - last->Date() >= Day;
}

void DailyRewardsDataController::Claim(DateTime utcNow) {
  SetLastClaimDate(utcNow.Date());
  SetTotalClaimedDays(TotalClaimedDays() + 1);
}

void DailyRewardsDataController::SetRewardIndex(int index, DateTime utcNow) {
  const std::optional<DateTime> last = GetLastClaimDate();
  SetTotalClaimedDays(last && *last + Day <= utcNow.Date() ? index - 1 : index);
}

void DailyRewardsDataController::SetCurrentRewardClaimable(DateTime utcNow) { SetLastClaimDate(utcNow.Date() - Day); }

// ---- The service

DailyRewardsService::DailyRewardsService(Ptr<DailyRewardsConfig> config, Ptr<ITimeService> time)
    : m_config(std::move(config)), m_timeService(std::move(time)) {
  if (m_config->IsActive && m_config->Rewards.empty()) LogChannels::DailyRewards.LogError("There are no daily rewards");
}

void DailyRewardsService::Dispose() { m_disposeCancellationTokenSource.Cancel(); }

Task<> DailyRewardsService::Initialized() {
  const Ptr<ITimeService> time = m_timeService;
  co_await Quietly(Until([time] { return time->IsTimeValidEnough(); }, m_disposeCancellationTokenSource));
}

bool DailyRewardsService::IsRewardClaimed(int index) const {
  if (TotalClaimedDays() == 0 || CycleLength() == 0) return false;
  const int last = (TotalClaimedDays() - 1) % CycleLength();
  return last != CycleLength() - 1 && last >= index;
}

RewardsListParser::List DailyRewardsService::GetRewards(int index) const {
  return RewardsListParser::ReadableRewardsFromArrayElement(m_config->Rewards.at(index), DailyRewardsTrackingKey);
}

RewardsClaim DailyRewardsService::CreateClaim(std::optional<RewardsTransactionInfo> info) {
  RewardsClaim claim{GetCurrentRewards()};
  claim.RewardsTransactionInfo = std::move(info);
  claim.IsStillDue = [self = Ref<DailyRewardsService>(this), day = TotalClaimedDays()] {
    return self && self->HasAnyUnclaimedRewards() && self->TotalClaimedDays() == day;
  };
  claim.OnGranted = [self = Ref<DailyRewardsService>(this)] { self->Claim(); };
  return claim;
}

void DailyRewardsService::Claim() {
  m_dataController.Claim(Now());
  ScheduleNewNotification();
  Changed.Raise();
}

void DailyRewardsService::ScheduleNewNotification() {
  const Ptr<LocalNotificationScheduler> reminders = LocalNotificationManager::FindScheduler();
  if (!reminders || !IsActive()) return;
  IsTomorrowLastDay() ? reminders->ScheduleDailyRewardsLastDayNotification(NotificationHour)
                      : reminders->ScheduleDailyRewardsNotifications(NotificationHour);
}

}  // namespace game

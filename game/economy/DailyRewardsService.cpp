/*
 * Keeps two values in the preferences, the date of the last claim and the running total of claims,
 * and derives the rest from them: the place in the cycle is the total modulo the number of
 * rewards. The service stays inactive until the time counts as valid; Initialize then corrects the
 * stored date, plans a reminder and raises Changed. A claim from CreateClaim can ask whether it is
 * still due, and once granted leads to Claim, which moves both values on and does the same two
 * last steps.
 */
#include "game/economy/DailyRewardsService.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/economy/Reward.h"
#include "game/publisher/LocalNotificationManager.h"

namespace game {

static constexpr const char *LastClaimedDateKey = "LastClaimedDate", *TotalClaimedDaysKey = "TotalClaimedDays";
static const Duration Day = Duration::FromDays(1);

// A negative stored total is read as 0, because it would give a negative position, which no reward
// has.
int DailyRewardsDataController::TotalClaimedDays() const { return std::max(Preferences::GetInt(TotalClaimedDaysKey), 0); }
void DailyRewardsDataController::SetTotalClaimedDays(int days) { Preferences::Set(TotalClaimedDaysKey, days); }

// Tries the round-trip format first, then a looser parse whose result is written back, so the next
// read succeeds at once. That is why the setter is const. Text that neither parse accepts counts
// as never claimed.
std::optional<DateTime> DailyRewardsDataController::GetLastClaimDate() const {
  const std::string text = Preferences::GetText(LastClaimedDateKey);
  DateTime date;
  if (DateTime::TryParse(text, "o", date)) return date;
  if (!DateTime::TryParse(text, date)) return {};
  SetLastClaimDate(date);  // an older form
  return date;
}

void DailyRewardsDataController::SetLastClaimDate(DateTime date) const {
  Preferences::Set(LastClaimedDateKey, date.Text("o", Culture::Invariant()));
}

DateTime DailyRewardsDataController::NextClaimDate() const {
  const std::optional<DateTime> last = GetLastClaimDate();
  // A claim at 23:50 on the 5th makes this 00:00 on the 6th, ten minutes later and not a full day.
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
  // For index 3 the total becomes 2 if the last claim is at least a day old, so the third gift is
  // waiting, and 3 if it was made today, so the third is the one just taken.
  SetTotalClaimedDays(last && *last + Day <= utcNow.Date() ? index - 1 : index);
}

void DailyRewardsDataController::SetCurrentRewardClaimable(DateTime utcNow) { SetLastClaimDate(utcNow.Date() - Day); }

// ---- The service

static Task<> WaitForClock(Ptr<ITimeService> time, Token token, std::function<void()> then) {
  // Quietly yields true when the wait was cancelled, so nothing runs after Dispose. The arguments
  // are held by value because the wait outlives the constructor that starts it.
  if (!co_await Quietly(Until([time] { return time->IsTimeValidEnough(); }, std::move(token)))) then();
}

DailyRewardsService::DailyRewardsService(Ptr<DailyRewardsConfig> config, Ptr<ITimeService> time)
    : m_config(std::move(config)), m_timeService(std::move(time)) {
  if (!m_config->IsActive) return;
  if (m_config->Rewards.empty()) LogChannels::DailyRewards.LogError("There are no daily rewards");
  if (m_timeService->IsTimeValidEnough())
    Initialize();
  else
    Start(WaitForClock(m_timeService, m_disposeCancellationTokenSource, [self = Ref<DailyRewardsService>(this)] {
      if (self) self->Initialize();
    }));
}

void DailyRewardsService::Initialize() {
  const std::optional<DateTime> last = m_dataController.GetLastClaimDate();
  // With the 20th stored and the clock at the 10th, IsAvailable would refuse for eleven days.
  // Moving the date to the 10th makes the next gift due on the 11th.
  if (last && last->Date() > Now().Date()) m_dataController.SetLastClaimDate(Now().Date());  // the clock ran ahead then
  // Must come before the reminder and the event, since IsActive is false until it is set.
  m_initialized = true;
  LogChannels::DailyRewards.LogDebug(
      Format("Checking daily rewards - total claimed days: {0} current reward index: {1}", TotalClaimedDays(), Position()));
  ScheduleNewNotification();
  Changed.Raise();
}

void DailyRewardsService::Dispose() { m_disposeCancellationTokenSource.Cancel(); }

// After the seventh of seven claims the position is 0 again; the second test keeps all the days
// claimed until the next day begins.
bool DailyRewardsService::IsRewardClaimed(int index) const { return index < Position() || IsCycleComplete(); }

RewardsListParser::List DailyRewardsService::GetRewards(int index) const {
  return RewardsListParser::ReadableRewardsFromArrayElement(m_config->Rewards.at(index), DailyRewardsTrackingKey);
}

RewardsClaim DailyRewardsService::CreateClaim(std::optional<RewardsTransactionInfo> info) {
  RewardsClaim claim{GetCurrentRewards()};
  claim.RewardsTransactionInfo = std::move(info);
  // Remembers the total at creation. If two claims are made at total 4 and one is granted, the
  // total is 5 and the other is no longer due.
  claim.IsStillDue = [self = Ref<DailyRewardsService>(this), day = TotalClaimedDays()] {
    return self && self->HasAnyUnclaimedRewards() && self->TotalClaimedDays() == day;
  };
  claim.OnGranted = [self = Ref<DailyRewardsService>(this)] { self->Claim(); };
  return claim;
}

// Doesn't check that a gift is due; that is left to the caller. The data changes first, so the
// reminder and the listeners see the next gift.
void DailyRewardsService::Claim() {
  m_dataController.Claim(Now());
  ScheduleNewNotification();
  Changed.Raise();
}

void DailyRewardsService::ScheduleNewNotification() {
  const Ptr<LocalNotificationScheduler> reminders = LocalNotificationManager::FindScheduler();
  if (!reminders || !IsActive()) return;
  IsLastDay() ? reminders->ScheduleDailyRewardsLastDayNotification(NotificationHour)
              : reminders->ScheduleDailyRewardsNotifications(NotificationHour);
}

}  // namespace game

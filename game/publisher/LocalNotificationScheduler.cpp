/*
 * Decides when each family of notifications is due and what it says, and leaves the sending to the
 * manager. A family usually clears its own type first and then schedules anew, so that repeated
 * calls do not pile up copies. Retention and first session instead mark themselves as done in
 * Preferences and run once. Times are turned into delays from now, and the manager drops those
 * that have passed or fall into the silent hours. The remote switches are checked here for each
 * family that has one.
 */
#include "game/publisher/LocalNotificationScheduler.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/meta/RevengeService.h"
#include "game/publisher/LocalNotificationManager.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using Scheduler = LocalNotificationScheduler;
using Messages = std::vector<Scheduler::Message>;

static const Messages Generic{{"The Big Swallow! 🕳️", "It's time to gulp down the competition. Are you game?"},
                              {"Daily Dose of Gulpix! 🕳️", "Time to continue your city-eating journey. Are you in?"},
                              {"Gulpix Awaits Your Return! 🕳️", "Ready to make more epic plays? Your hole is waiting!"},
                              {"Hole-lotta Fun! 🎉", "Dominate the leaderboard! Ready to play?"}};
static const Scheduler::Message DailyReward{"The Daily Reward is ready! 📅🎉", "Claim it and get another one tomorrow!"},
    DailyRewardLastDay{"The Daily Reward! 📅🎁", "Your Big prize is waiting for you!"},
    FreeGems{"Free Gems are Waiting! 💎", "Don't forget to claim your free gems in the shop now! "},
    Revenge{"You have been robbed! 😱", "Get revenge on your opponents!💰"};

// Takes fractions: 23.5 hours are 84600 seconds.
static Duration Hours(double hours) { return Duration::FromSeconds(hours * 3600); }
// The midnight at which tomorrow begins, so adding 14 hours gives tomorrow at 14:00.
static DateTime Tomorrow() { return DateTime::Now().Date() + Duration::FromDays(1); }
// Negative for a time that has passed, which makes ScheduleNotification drop the message.
static Duration Until(DateTime time) { return time - DateTime::Now(); }

// Builds the type, the days from today and, if asked, the time of day. A daily message for
// tomorrow at 18:00 becomes "daily|1|6pm", one at 9:30 ends in "9:30am".
std::string Scheduler::GenerateTrackingEventId(NotificationType type, DateTime scheduledDateTime, bool includeTime) {
  // Dates are compared without their time, so 23:00 today to 1:00 tomorrow is one day. Rounding
  // absorbs a difference that is not quite a whole number of days.
  const int days = int(std::lround((scheduledDateTime.Date() - DateTime::Now().Date()).Days()));
  std::string id = Format("{0}|{1}", ToLower(EnumName(type)), days);
  if (includeTime) id += "|" + ToLower(scheduledDateTime.Text(scheduledDateTime.Minute() ? "h:mmtt" : "htt", Culture::Invariant()));
  return id;
}

// The list must not be empty: at() would throw.
Scheduler::Message Scheduler::GetRandomMessage(const Messages& list) { return list.at(size_t(Random::Range(0, int(list.size())))); }

void Scheduler::ScheduleTestNotifications() {
  if (!m_manager->Config()->isTestNotificationsEnabled) return;
  m_manager->ClearNotifications(NotificationType::Test);
  static constexpr const char* s_faces[] = {"🥰", "🐽", "😊"};
  for (int i = 1; i <= 3; ++i)
    m_manager->ScheduleNotification(NotificationType::Test, Duration::FromSeconds(60 * i), Format("test|{0}m", i),
                                    Format("TEST: Come back and play Gulpix {0} {1}!", i, s_faces[i - 1]));
}

void Scheduler::ScheduleDailyNotifications() {
  const Ptr<LocalNotificationConfig> config = m_manager->Config();
  if (!config->isDailyNotificationsEnabled) return;
  m_manager->ClearNotifications(NotificationType::Daily);
  // Seven days from tomorrow on. With the two default hours that makes up to 14 messages, renewed
  // with each call, so they end about a week after the last one.
  for (int day = 0; day < 7; ++day)
    for (const float hour : config->DailyNotificationsHours) {
      // Written as a negation so that a NaN, for which both comparisons are false, is skipped too.
      if (!(hour >= 0 && hour < 24)) continue;
      // Rounded down to the whole minute: 9.99 hours are 599.4 minutes and give 9:59.
      const DateTime time = Tomorrow() + Duration::FromDays(day) + Duration::FromSeconds(std::floor(hour * 60) * 60);
      m_manager->ScheduleNotification(NotificationType::Daily, Until(time), GenerateTrackingEventId(NotificationType::Daily, time, true),
                                      GetRandomMessage(Generic));
    }
}

void Scheduler::ScheduleRetentionNotifications() {
  static constexpr const char* Key = LocalNotificationManager::RetentionScheduledKey;
  // Once the key holds 1 the series is left as it is, so its days count from the run that
  // scheduled it and not from the latest one.
  if (!m_manager->Config()->isRetentionNotificationsEnabled || Preferences::GetInt(Key) == 1) return;
  m_manager->ClearNotifications(NotificationType::Retention);
  for (const int day : {1, 3, 7, 14}) {
    // Used only for the tracking id; the delay itself is the plain number of days, so the message
    // comes at the same time of day as now.
    const DateTime time = DateTime::Now() + Duration::FromDays(day);
    m_manager->ScheduleNotification(NotificationType::Retention, Duration::FromDays(day),
                                    GenerateTrackingEventId(NotificationType::Retention, time, false), GetRandomMessage(Generic));
  }
  Preferences::Set(Key, 1);
}

void Scheduler::ScheduleFreeGemsNotifications() {
  if (m_manager->Config()->isFreeGemsNotificationsEnabled) ScheduleTomorrow(NotificationType::FreeGems, 14, "free_gems", FreeGems);
}

void Scheduler::ScheduleTomorrow(NotificationType type, int hour, const std::string& trackingId, const Message& message) {
  // The whole type is cleared first, so one message of it remains at most, whichever caller
  // scheduled the last.
  m_manager->ClearNotifications(type);
  m_manager->ScheduleNotification(type, Until(Tomorrow() + Hours(hour)), trackingId, message);
}

void Scheduler::ScheduleFirstSessionNotifications() {
  static constexpr const char* Key = LocalNotificationManager::FirstSessionScheduledKey;
  const std::vector<float>& hours = m_manager->Config()->FirstSessionNotificationsHours;
  // No hours means no messages, and the key is then not set, so a list that arrives later can
  // still be scheduled.
  if (hours.empty() || Preferences::GetInt(Key) == 1) return;
  m_manager->ClearNotifications(NotificationType::FirstSession);
  const std::optional<DateTime> first = sdk::AnalyticsStorageHelper::GetFirstAppLaunchDate();
  // Counted from the first launch, not from now. After a first launch at 10:00, the default 23.5
  // and 32.5 hours fall on 9:30 and 18:30 the next day. Without a known launch the count begins
  // now.
  const DateTime begin = first ? first->ToLocal() : DateTime::Now();
  for (const float hour : hours)
    m_manager->ScheduleNotification(NotificationType::FirstSession, Until(begin + Hours(hour)),
                                    "first_session|" + Argument(hour).Text({}, Culture::Invariant()), GetRandomMessage(Generic));
  Preferences::Set(Key, 1);
}

void Scheduler::ScheduleRevengeNotifications() {
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  // While the feature is missing or locked nothing is touched, not even what was scheduled before.
  if (!revenge || !revenge->IsUnlocked()) return;
  m_manager->ClearNotifications(NotificationType::Revenge);
  // No key marks this series as done, so each call clears it and counts the days from now again.
  for (const int day : revenge->Config().DaysLocalNotifications) {
    const DateTime time = DateTime::Now() + Duration::FromDays(day);
    m_manager->ScheduleNotification(NotificationType::Revenge, Duration::FromDays(day),
                                    GenerateTrackingEventId(NotificationType::Revenge, time, false), Revenge);
  }
}

void Scheduler::DEBUG_ScheduleRevengeNotificationsNow(int seconds) {
  if (!ServiceLocator::FindGlobal<RevengeService>()) return;
  m_manager->ClearNotifications(NotificationType::Revenge);
  m_manager->ScheduleNotification(NotificationType::Revenge, Duration::FromSeconds(seconds),
                                  GenerateTrackingEventId(NotificationType::Revenge, DateTime::Now(), false), Revenge);
}

// ---- Daily gifts

void Scheduler::ScheduleDailyRewardsNotifications(int hour) {
  // Shares its type with the last day message, so scheduling either one replaces the other.
  ScheduleTomorrow(NotificationType::DailyRewards, hour, "daily_reward", DailyReward);
}
void Scheduler::ScheduleDailyRewardsLastDayNotification(int hour) {
  ScheduleTomorrow(NotificationType::DailyRewards, hour, "daily_reward_last_day", DailyRewardLastDay);
}
void Scheduler::ScheduleDailyRewardsNotificationsNow() {
  // Nothing is cleared here, so the real reminder stays scheduled beside this one.
  m_manager->ScheduleNotification(NotificationType::DailyRewards, Duration::FromSeconds(10), "daily_reward_test", DailyReward);
}
void Scheduler::ScheduleDailyLastDayRewardsNotificationsNow() {
  m_manager->ScheduleNotification(NotificationType::DailyRewards, Duration::FromSeconds(10), "daily_reward_last_day_test",
                                  DailyRewardLastDay);
}

// ---- Lives and energy

std::string Scheduler::GetLivesFilledMessage() {
  // Without an active service the text is empty, and the manager does not send an empty text.
  const auto lives = LivesSystemService::FindActive();
  return lives ? Format("You have {0} ❤️ lives to play levels!", lives->MaxLives()) : "";
}

void Scheduler::ScheduleLivesNotifications() {
  const auto lives = LivesSystemService::FindActive();
  if (!lives) return;
  m_manager->ClearNotifications(NotificationType::Lives);
  // The old message is cleared before this check, so when no refill time is given none is left
  // standing.
  if (const std::optional<Duration> time = lives->GetTimeToRefillAll())
    m_manager->ScheduleNotification(NotificationType::Lives, *time, "lives_refill", GetLivesFilledMessage());
}

void Scheduler::ScheduleEnergiesNotifications() {
  const auto energy = EnergySystemService::FindActive();
  if (!energy) return;
  // As with the lives, the message is renewed from the current refill time, so a call after energy
  // is spent moves it.
  m_manager->ClearNotifications(NotificationType::EnergyGameplay);
  if (const std::optional<Duration> time = energy->GetTimeToRefillAll())
    m_manager->ScheduleNotification(NotificationType::EnergyGameplay, *time, "energies_refill",
                                    "Your energy is full recharged to play levels! 🔋⚡");
}

}  // namespace game

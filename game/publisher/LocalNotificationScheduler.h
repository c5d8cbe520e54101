#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Object.h"

namespace game {
using namespace engine;

class LocalNotificationManager;
enum class NotificationType;

// What the game reminds of, and when. Each family replaces what it had planned before.
class LocalNotificationScheduler : public Object {
public:
  using Message = std::pair<std::string, std::string>;  // title, text
  explicit LocalNotificationScheduler(Ref<LocalNotificationManager> manager) : m_manager(std::move(manager)) {}

  // As the configuration wants:
  void ScheduleTestNotifications(), ScheduleDailyNotifications(), ScheduleRetentionNotifications(), ScheduleFreeGemsNotifications();
  void ScheduleRevengeNotifications(), ScheduleFirstSessionNotifications();

  // Whenever their features ask:
  void ScheduleDailyRewardsNotifications(int hour),
      ScheduleDailyRewardsLastDayNotification(int hour);                                       // tomorrow; one takes the other's place
  void ScheduleDailyRewardsNotificationsNow(), ScheduleDailyLastDayRewardsNotificationsNow();  // for developers
  void ScheduleLivesNotifications(), ScheduleEnergiesNotifications();                          // when all have come back
  void DEBUG_ScheduleRevengeNotificationsNow(int seconds);

  static std::string GenerateTrackingEventId(NotificationType, DateTime scheduledDateTime, bool includeTime);  // "daily|1|9am"
  static Message GetRandomMessage(const std::vector<Message>&);
  static std::string GetLivesFilledMessage();  // empty: there are no lives

private:
  void ScheduleTomorrow(NotificationType, int hour, const std::string& trackingId, const Message&);
  Ref<LocalNotificationManager> m_manager;
};

}  // namespace game

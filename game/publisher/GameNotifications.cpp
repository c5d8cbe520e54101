#include "game/publisher/GameNotifications.h"

#include "engine/device/Notifications.h"
#include "engine/scene/PerRun.h"
#include "game/core/TextExtensions.h"

namespace game {

static PerRun<Event<>> s_beforeSchedule;
Event<>& GameNotificationsManager::OnBeforeSchedule() { return *s_beforeSchedule; }

static DateTime AfterTheNight(DateTime time) {
  if (time.Hour() >= 8 && time.Hour() < 22) return time;
  return time.Date() + Duration::FromSeconds((time.Hour() < 8 ? 8 : 32) * 3600);
}

void GameNotificationsUtils::ScheduleNotification(const std::string& id, const std::string& title, const std::string& message,
                                                  const std::string& trackingId, DateTime scheduledDate, bool /*rescheduled*/) {
  Notification notification;
  notification.id = StringExtensions::GetDeterministicHashCode(id);
  notification.title = title;
  notification.text = message;
  notification.smallIcon = "small_icon";
  notification.data = trackingId;
  notification.fireTime = AfterTheNight(scheduledDate);
  Notifications::Cancel(notification.id);
  Notifications::Send(notification);
}

void GameNotificationsUtils::CancelNotification(const std::string& notificationId) {
  Notifications::Cancel(StringExtensions::GetDeterministicHashCode(notificationId));
}

}  // namespace game

#pragma once
#include <optional>
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/device/Notifications.h"

namespace game {
using namespace engine;

// Holds the events' notifications while the game is in front: the device gets them when the player leaves, and gives them back when he
// returns.
struct GameNotificationsManager {
  static Event<>& OnBeforeSchedule();  // the player leaves: the last moment to schedule
  static void Release();               // to the device
  static void TakeBack();              // also those of earlier runs; what doesn't reschedule itself is dropped
  static std::optional<Notification> GetLastNotification() { return Notifications::opener; }  // the one that the game was opened by
};

struct GameNotificationsUtils {
  // The same id replaces the one before. Nobody is woken: what would come between 22 and 8 o'clock comes at 8, and never when it isn't
  // true any more by then.
  static void ScheduleNotification(const std::string& id, const std::string& title, const std::string& message,
                                   const std::string& trackingId, DateTime scheduledDate, bool rescheduled,
                                   DateTime trueUntil = DateTime::Max());
  static void CancelNotification(const std::string& notificationId);

  struct LastCall {
    DateTime time;
    bool isOnEveningBefore = false;
  };
  static LastCall GetLastCall(DateTime localEnd);  // an hour before it, or on the evening before the night in which that would be
};

// Which notifications are told in reports, and under which names.
struct LocalNotificationsTrackingManager {
  static void AddNotificationToTrack(const std::string& notificationId, const std::string& trackingId);
  static void RemoveNotificationToTrack(const std::string& notificationId);
  static void SendNotificationsScheduleTrackingEvent();
};

}  // namespace game

#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"

namespace game {
using namespace engine;

struct GameNotificationsManager {
  static Event<>& OnBeforeSchedule();  // the game goes to the background: the last moment to schedule
};

// Notifications by a name of their own; a new one takes the place of the old. Times are the device's, and the night is left alone.
struct GameNotificationsUtils {
  static void ScheduleNotification(const std::string& id, const std::string& title, const std::string& message,
                                   const std::string& trackingId, DateTime scheduledDate, bool rescheduled);
  static void CancelNotification(const std::string& notificationId);
};

}  // namespace game

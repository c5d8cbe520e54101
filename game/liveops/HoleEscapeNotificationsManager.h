/*
 * Declares stateless helpers that schedule and cancel the local notifications of a run. Callers
 * pass the times in; the texts are fixed configurations, each pairing an Id with translation keys
 * that are looked up when the notification is scheduled.
 */
#pragma once
#include <string>

#include "engine/base/DateTime.h"

namespace game {
using namespace engine;

// Reminds the player of his run while the game is closed.
struct HoleEscapeNotificationsManager {
  struct NotificationConfig {
    std::string Id, TitleKey, BodyKey;
  };
  struct NotificationConfigs {
    static const NotificationConfig OneHourLeft, OverByMorning, LastStage;
  };
  static void ScheduleOneHourLeftLocalNotification(DateTime end);
  static void ScheduleLastStageLocalNotification(DateTime, DateTime end);
  static void UnscheduleAllNotifications();

private:
  static void ScheduleNotification(const NotificationConfig&, DateTime scheduledDate, const std::string& trackingId, DateTime end);
};

}  // namespace game

#pragma once
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"

namespace game {
using namespace engine;

enum class NotificationType {
  Unknown = 0,
  Test = 1,
  Daily = 2,
  Retention = 3,
  FreeGems = 4,
  DailyRewards = 5,
  TeamsBattle = 9,
  Lives = 10,
  EnergyGameplay = 11,
  Revenge = 12,
  FirstSession = 13
};

// For developers: what the game has planned to remind of, also in earlier runs.
class LocalNotificationsDebugModule : public Object {
public:
  struct NotificationData {
    std::string Id;
    NotificationType Type = NotificationType::Unknown;
    std::string TrackingId;
    DateTime ScheduledTime;  // of the device
    std::string Title, Body;
    void Describe(Fields&);
  };
  LocalNotificationsDebugModule();
  Event<const NotificationData&> OnNotificationScheduled, OnNotificationRemoved;  // the latter without data: all are gone
  std::vector<NotificationData> ScheduledNotifications() const;
  void AddScheduledNotification(NotificationData);
  void RemoveScheduledNotification(const std::string& id);
  void ClearAllScheduledNotifications();
  void ClearPersistedData();

private:
  void Save() const;
  OrderedMap<std::string, NotificationData> m_scheduledNotificationsById;
};

}  // namespace game

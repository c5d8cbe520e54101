/*
 * Declares the remote settings of local notifications and the manager that schedules, lists and
 * clears them. The manager holds the scheduler, which knows the texts and times, and the scheduler
 * calls back into ScheduleNotification and ClearNotifications. What is scheduled is kept in
 * Preferences by type, so a later run can still clear it.
 */
#pragma once
#include "engine/base/Task.h"
#include "game/core/Singleton.h"
#include "game/publisher/LocalNotificationScheduler.h"
#include "game/publisher/LocalNotificationsDebugModule.h"
#include "game/system/RemoteConfig.h"

namespace game {

// The switches are off unless the remote config turns them on. The first session family has no
// switch of its own: an empty list of hours turns it off.
struct LocalNotificationConfig : RemoteConfig {
  bool isEnabled = false;  // for all but those that features schedule themselves
  bool isRetentionNotificationsEnabled = false, isTestNotificationsEnabled = false, isSilentHoursEnabled = false;
  bool isFreeGemsNotificationsEnabled = false, isDailyNotificationsEnabled = false;
  bool isDailyRewardsNotificationsEnabled = false, isMap4XNotificationsEnabled = false,
       isTeamsBattleNotificationsEnabled = false;                 // sent, but nothing depends on them
  // Fractions are allowed, so 18.5 means 18:30. Values below 0, or from 24 on, are skipped.
  std::vector<float> DailyNotificationsHours{9, 18};              // of the device
  std::vector<float> FirstSessionNotificationsHours{23.5, 32.5};  // after the first launch
  void Describe(Fields&) override;
};

// Reminds the player of the game while he is away. Scheduled and taken back by families, over several runs.
class LocalNotificationManager : public SingletonMBNotDestroyable<LocalNotificationManager> {
public:
  // The keys outlive the run, so renaming one loses what it held: without the permission key, for
  // instance, the player would be asked again.
  static constexpr const char *DefaultNotificationTitle = "Gulpix", *AndroidNotificationChannel = "channel_a",
                              *AndroidNotificationGroup = "group_a", *PermissionsGrantedKey = "LocalNotification.PermissionsGrantedKey",
                              *RetentionScheduledKey = "LocalNotification.RetentionScheduledKey",
                              *FirstSessionScheduledKey = "LocalNotification.FirstSessionScheduledKey",
                              *ScheduledIdsKey = "LocalNotification.ScheduledIdsKey";
  using IdsByType = OrderedMap<NotificationType, std::vector<std::string>>;
  using Message = LocalNotificationScheduler::Message;

  Ptr<LocalNotificationScheduler> Scheduler;
  Ptr<LocalNotificationsDebugModule> DebugModule;
  static Ptr<LocalNotificationConfig> Config();
  static Ptr<LocalNotificationScheduler> FindScheduler();  // none: nobody is reminded of anything

  Task<> RequestPermissionAndSchedule(bool forcePermissionPopup);  // asks once; what was answered then holds
  void ScheduleNotifications();
  void ScheduleNotification(NotificationType, Duration delay, const std::string& trackingEventId, const std::string& text,
                            const std::string& title = DefaultNotificationTitle);
  // A message is a pair of title and text, while the overload above takes the text first, hence
  // the swapped order.
  void ScheduleNotification(NotificationType type, Duration delay, const std::string& trackingEventId, const Message& message) {
    ScheduleNotification(type, delay, trackingEventId, message.second, message.first);
  }
  void ClearNotifications(NotificationType), ClearNotification(NotificationType, const std::string& notificationId);
  void ClearAllNotifications();
  // Returns a copy read from Preferences; changing it has no effect on what is stored.
  static IdsByType GetScheduledNotificationsIds();
  static bool IsInsideSilentHours(DateTime time);
  static bool IsLaunchedFromHistory();
  void DEBUG_ScheduleAllNotifications();

private:
  void OnInitialize() override;
  void OnApplicationFocus(bool hasFocus);
  void OnApplicationQuitting() override;
  void TellOpening();
  // True until TellOpening has made its first report.
  bool m_isFreshRunOfTheApp = true;
};

}  // namespace game

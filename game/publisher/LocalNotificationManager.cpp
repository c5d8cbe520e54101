/*
 * Asks for permission, schedules and clears local notifications, remembers their ids over several
 * runs and reports how the app was opened. ScheduleNotifications runs through the families in
 * Scheduler, and these come back to ScheduleNotification, where a message is checked, sent and
 * entered in the stored list, the tracking manager and the debug module. Clearing by type works
 * from the stored list, so an id that is not entered there could not be found again. Losing the
 * focus sends the tracking of what is scheduled; gaining it reports an opening.
 */
#include "game/publisher/LocalNotificationManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/device/Notifications.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/publisher/GameNotifications.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AppSession.h"
#include "game/system/Brindle.h"
#include "sdk/Java.h"

namespace game {

using Manager = LocalNotificationManager;
static const LogChannel& Channel() { return LogChannels::LocalNotifications; }

void LocalNotificationConfig::Describe(Fields& f) {
  f(NAMED(isEnabled))(NAMED(isRetentionNotificationsEnabled))(NAMED(isTestNotificationsEnabled))(NAMED(isSilentHoursEnabled));
  f(NAMED(isFreeGemsNotificationsEnabled))(NAMED(isDailyRewardsNotificationsEnabled))(NAMED(isMap4XNotificationsEnabled));
  f(NAMED(isTeamsBattleNotificationsEnabled))(NAMED(isDailyNotificationsEnabled))(NAMED(DailyNotificationsHours))(
      NAMED(FirstSessionNotificationsHours));
}

Ptr<LocalNotificationConfig> Manager::Config() { return ABTestLoader::GetRemoteConfig<LocalNotificationConfig>(); }

// Gives null when there is no manager, so the caller has to check before using it.
Ptr<LocalNotificationScheduler> Manager::FindScheduler() {
  const Ref<Manager> manager = FindFirst<Manager>();
  return manager ? manager->Scheduler : nullptr;
}

void Manager::OnInitialize() {
  // Both helpers are made before anything can be scheduled, since the methods below use them
  // without a null check.
  Scheduler = Make<LocalNotificationScheduler>(this);
  DebugModule = Make<LocalNotificationsDebugModule>();
  Application::focusChanged.Add(this, &Manager::OnApplicationFocus);
  GameNotificationsManager::TakeBack();
  if (const Ref<AppSession> app = AppSession::Instance(); app && app->HasFocus)
    TellOpening();  // the game came to the front before we were made
}

// ---- Permission

Task<> Manager::RequestPermissionAndSchedule(bool forcePermissionPopup) {
  // Without force, the remote switch and the earlier answer decide: a stored 1 schedules anew
  // without asking, a stored 0 ends here, and a missing key means that no answer was stored. Force
  // passes over both, though ScheduleNotifications still looks at isEnabled.
  if (!forcePermissionPopup) {
    if (!Config()->isEnabled) co_return;
    if (Preferences::Has(PermissionsGrantedKey)) {
      if (Preferences::GetInt(PermissionsGrantedKey) == 1) ScheduleNotifications();
      co_return;
    }
  }
  Brindle::TrackCustomEvent("notification_permission_window_show");
  const bool isAllowed = co_await Notifications::AskPermission();
  // The manager may be gone by the time the player answers, so nothing of it is touched before
  // this check.
  if (!IsAlive()) co_return;
  Channel().LogDebug(Format("Notification permissions resolved: Allow? {0}", isAllowed));
  Preferences::Set(PermissionsGrantedKey, int(isAllowed));
  if (isAllowed) ScheduleNotifications();
  Brindle::TrackCustomEventWithContext("notification_permission_window_result", {{"result", isAllowed ? "accept" : "refuse"}});
}

// ---- What is scheduled

Manager::IdsByType Manager::GetScheduledNotificationsIds() {
  IdsByType ids;
  const std::string stored = Preferences::GetText(ScheduledIdsKey);
  try {
    const Json json = ParseJson(stored);
    for (const auto& [name, list] : json.items()) {
      NotificationType type;
      // A name that matches no type is skipped, and so it also vanishes from Preferences when the
      // list is next stored.
      if (TryParseEnum(name, type, true))
        ids[type] = list.get<std::vector<std::string>>();
      else
        Channel().LogWarning("Skipping invalid NotificationType key when deserializing notifications JSON: '" + name + "'");
    }
  } catch (const std::exception& error) {  // the next one that is scheduled begins a new list
    Channel().LogError(std::string("The list of scheduled notifications is damaged: ") + error.what());
    // The damaged text is kept under a second key and the first is deleted, so that the next call
    // does not fail on it again.
    Preferences::Set(std::string(ScheduledIdsKey) + ".damaged", stored);
    Preferences::Delete(ScheduledIdsKey);
    return {};
  }
  return ids;
}

static void Store(const Manager::IdsByType& ids) {
  Json json = Json::object();
  for (const auto& [type, list] : ids) json[EnumName(type)] = list;
  Preferences::Set(Manager::ScheduledIdsKey, JsonText(json));
}

void Manager::ScheduleNotifications() {
  if (!Config()->isEnabled) return;
  Scheduler->ScheduleTestNotifications();
  Scheduler->ScheduleDailyNotifications();
  Scheduler->ScheduleRetentionNotifications();
  Scheduler->ScheduleFreeGemsNotifications();
  Scheduler->ScheduleRevengeNotifications();
  Scheduler->ScheduleFirstSessionNotifications();
}

// Days and hours are left out when they are zero, minutes are not: 90000 seconds are 1500 minutes
// and give "1d1h0m", 45 seconds give "0m".
static std::string Span(Duration time) {
  const int minutes = int(time.Seconds() / 60), hours = minutes / 60, days = hours / 24;
  return (days ? Format("{0}d", days) : "") + (hours % 24 ? Format("{0}h", hours % 24) : "") + Format("{0}m", minutes % 60);
}

void Manager::ScheduleNotification(NotificationType type, Duration delay, const std::string& trackingEventId, const std::string& text,
                                   const std::string& title) {
  const DateTime time = DateTime::Now() + delay;
  // Such a message is dropped, not moved to another time. The schedulers count on this: they may
  // pass a moment that has gone by, which makes the delay negative, or an empty text.
  if (delay <= Duration() || text.empty() || IsInsideSilentHours(time)) return;
  Channel().LogDebug("Schedule notification: [" + title + "] [" + text + "] in " + Span(delay) + " (trackingId: " + trackingEventId + ")");
  Notification notification;
  notification.title = title;
  notification.text = text;
  notification.smallIcon = "small_icon";
  notification.fireTime = time;
  notification.badge = 1;
  notification.group = AndroidNotificationGroup;
  notification.channel = AndroidNotificationChannel;
  // The tracking id travels with the notification, and TellOpening reads it back from the same
  // field.
  notification.data = trackingEventId;
  notification.showInForeground = false;
  const std::string id = std::to_string(Notifications::Send(notification));
  // The list is read, extended and stored for each message, so it is complete even if the app is
  // closed halfway through a family.
  IdsByType ids = GetScheduledNotificationsIds();
  ids[type].push_back(id);
  Store(ids);
  LocalNotificationsTrackingManager::AddNotificationToTrack(id, trackingEventId);
  DebugModule->AddScheduledNotification({id, type, trackingEventId, time, title, text});
}

void Manager::ClearNotifications(NotificationType type) {
  // This is a copy, so the loop is not disturbed when ClearNotification rewrites the stored list
  // for each id.
  const IdsByType ids = GetScheduledNotificationsIds();
  if (const std::vector<std::string>* list = ids.Find(type))
    for (const std::string& id : *list) ClearNotification(type, id);
  Channel().LogDebug(Format("Cleared notifications of type {0}", type));
}

void Manager::ClearNotification(NotificationType type, const std::string& notificationId) {
  int id = 0;
  // An id that is not a number cannot be cancelled, but it is still taken off the lists below.
  if (TryParse(notificationId, id)) Notifications::Cancel(id);
  IdsByType ids = GetScheduledNotificationsIds();
  std::erase(ids[type], notificationId);
  Store(ids);
  LocalNotificationsTrackingManager::RemoveNotificationToTrack(notificationId);
  DebugModule->RemoveScheduledNotification(notificationId);
}

void Manager::ClearAllNotifications() {
  Notifications::CancelAll();
  Preferences::Delete(ScheduledIdsKey);
  DebugModule->ClearAllScheduledNotifications();
}

void Manager::DEBUG_ScheduleAllNotifications() {
  // The retention and first session families are scheduled once and then hold 1 under their keys;
  // 0 lets them run again.
  for (const char* key : {RetentionScheduledKey, FirstSessionScheduledKey}) Preferences::Set(key, 0);
  ScheduleNotifications();
}

// Whole hours are compared, so the silence lasts from 3:00 to 6:59, and 7:00 is outside it.
bool Manager::IsInsideSilentHours(DateTime time) { return Config()->isSilentHoursEnabled && time.Hour() >= 3 && time.Hour() <= 6; }

// ---- The player leaves and returns

void Manager::OnApplicationFocus(bool hasFocus) {
  if (hasFocus) {
    GameNotificationsManager::TakeBack();
    return TellOpening();
  }
  // The app may not come back after it loses the focus, so the tracking is sent now and not only
  // on quitting.
  GameNotificationsManager::Release();
  LocalNotificationsTrackingManager::SendNotificationsScheduleTrackingEvent();
}

void Manager::OnApplicationQuitting() {
  GameNotificationsManager::Release();
  LocalNotificationsTrackingManager::SendNotificationsScheduleTrackingEvent();
}

bool Manager::IsLaunchedFromHistory() {
  // The flag that Android sets in the intent when an activity is started from the list of recent
  // apps.
  static constexpr int LaunchedFromHistory = 1 << 20;
  try {
    const auto intent = sdk::JavaActivity()->Call<std::shared_ptr<sdk::JavaObject>>("getIntent");
    return intent->Call<int32_t>("getFlags") & LaunchedFromHistory;
  } catch (const std::exception& error) {
    Channel().LogWarning(std::string("Failed to get Android intent flags: ") + error.what());
    // If the flags cannot be read, the opening counts as an ordinary one and the last notification
    // is still looked up.
    return false;
  }
}

void Manager::TellOpening() {
  // Coming from the recent apps is not a tap on a notification, so no opener is looked for then.
  const std::optional<Notification> opener = IsLaunchedFromHistory() ? std::nullopt : GameNotificationsManager::GetLastNotification();
  const std::string id = opener ? opener->data : "";
  LogChannels::Test.LogDebug(id.empty() ? "[Analytics] No last notification found to track in app_open_custom."
                                        : "[Analytics] App opened with notification ID: " + id);
  // The exchange makes fresh_open true for the first report of this manager and false for all
  // later ones. Without an opener the id is sent as null, not as an empty text.
  Brindle::TrackCustomEventWithContext(
      "app_open_custom", {{"notification_id", id.empty() ? Json() : Json(id)}, {"fresh_open", std::exchange(m_isFreshRunOfTheApp, false)}});
}

}  // namespace game

/*
 * Notifications wait in a map by numeric id, go to the device in Release and are fetched back by
 * TakeBack. The group sent along tells a later run which ones came from here and whether to keep
 * them for the next Release. Scheduling and cancelling change the map and, beside it, the tracking
 * ids from which the schedule report is made.
 */
#include "game/publisher/GameNotifications.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/PerRun.h"
#include "game/core/LogChannels.h"
#include "game/core/TextExtensions.h"
#include "game/system/Brindle.h"

namespace game {

struct PendingNotification {
  Notification notification;
  bool reschedule = false;
};
static PerRun<OrderedMap<int, PendingNotification>> s_pending;
static constexpr const char *Rescheduled = "events", *Once = "events_once";  // groups, by which a later run knows them again

Event<>& GameNotificationsManager::OnBeforeSchedule() {
  static auto& s_event = *new PerRun<Event<>>;
  return *s_event;
}

void GameNotificationsManager::Release() {
  // Comes before the loop, so that what subscribers schedule now is still sent. Entries stay in
  // the map afterwards; TakeBack sorts them out.
  OnBeforeSchedule().Raise();
  for (const auto& [id, pending] : *s_pending)
    if (pending.notification.fireTime > DateTime::Now()) Notifications::Send(pending.notification);
}

void GameNotificationsManager::TakeBack() {
  for (const Notification& sent : Notifications::Scheduled()) {
    // Other groups weren't sent from here and are left alone.
    if (sent.group != Rescheduled && sent.group != Once) continue;
    Notifications::Cancel(sent.id);
    // An entry in the map wins over the device's copy. Only one that is missing, as after a
    // restart, is rebuilt from it.
    if (sent.group == Rescheduled && !s_pending->Contains(sent.id)) s_pending->Add(sent.id, {sent, true});
  }
  // Loops over a copy, because Remove changes the map itself.
  for (const auto& [id, pending] : OrderedMap(*s_pending))
    if (!pending.reschedule || pending.notification.fireTime <= DateTime::Now()) s_pending->Remove(id);
}

// 23:30 becomes 8:00 on the next day and 3:00 becomes 8:00 on the same day. 22:00 is already
// moved, 8:00 stays.
static DateTime OutOfTheNight(DateTime time) {
  if (time.Hour() >= 22) return time.Date() + Duration::FromDays(1) + Duration::FromSeconds(8 * 3600);
  return time.Hour() < 8 ? time.Date() + Duration::FromSeconds(8 * 3600) : time;
}

void GameNotificationsUtils::ScheduleNotification(const std::string& id, const std::string& title, const std::string& message,
                                                  const std::string& trackingId, DateTime scheduledDate, bool rescheduled,
                                                  DateTime trueUntil) {
  const auto local = [](DateTime time) { return time.GetKind() == DateTime::Kind::Utc ? time.ToLocal() : time; };
  const DateTime time = OutOfTheNight(local(scheduledDate));
  // Tested after the move out of the night: something due at 23:00 and true until 6:00 would come
  // at 8:00, so it is dropped. Cancelling also removes an earlier notification with this id, which
  // would otherwise still come.
  if (time >= local(trueUntil) || time <= DateTime::Now()) return CancelNotification(id);
  try {
    Notification notification;
    // The hash has to be the same in each run, because a later one cancels by this number what an
    // earlier one has sent.
    notification.id = StringExtensions::GetDeterministicHashCode(id);
    notification.fireTime = time;
    notification.title = title;
    notification.text = message;
    notification.smallIcon = "small_icon";
    notification.data = trackingId;
    notification.group = rescheduled ? Rescheduled : Once;
    (*s_pending)[notification.id] = {notification, rescheduled};
    LocalNotificationsTrackingManager::AddNotificationToTrack(std::to_string(notification.id), trackingId);
  } catch (const std::exception& error) {
    LogChannels::LocalNotifications.LogError("[GameNotificationsManager] Exception when trying to schedule notification - id: " + id +
                                             " - e: " + error.what());
  }
}

// An end at 10:00 gives 9:00. An end at 8:30 gives 7:30, which lies in the night; that moves to
// 8:00, and twelve hours back is 20:00 on the day before. An end at 23:30 gives 20:00 on the same
// day.
GameNotificationsUtils::LastCall GameNotificationsUtils::GetLastCall(DateTime localEnd) {
  const Duration hour = Duration::FromSeconds(3600);
  const DateTime time = localEnd - hour, morning = OutOfTheNight(time);
  if (morning == time) return {time};
  return {morning - Duration{12 * hour.ticks}, true};
}

void GameNotificationsUtils::CancelNotification(const std::string& notificationId) {
  const int id = StringExtensions::GetDeterministicHashCode(notificationId);
  s_pending->Remove(id);
  Notifications::Cancel(id);  // it may come from an earlier run
  LocalNotificationsTrackingManager::RemoveNotificationToTrack(std::to_string(id));
}

// ---- Reports

static PerRun<OrderedMap<std::string, std::string>> s_trackingIds;  // by the notification's

void LocalNotificationsTrackingManager::AddNotificationToTrack(const std::string& notificationId, const std::string& trackingId) {
  (*s_trackingIds)[notificationId] = trackingId;
}
void LocalNotificationsTrackingManager::RemoveNotificationToTrack(const std::string& notificationId) {
  s_trackingIds->Remove(notificationId);
}
void LocalNotificationsTrackingManager::SendNotificationsScheduleTrackingEvent() {
  std::vector<std::string> told;
  std::string list;
  for (const auto& [id, tracking] : *s_trackingIds) {
    // Several notifications may share a tracking id, which is listed once: a, b, a gives "a;b".
    if (std::find(told.begin(), told.end(), tracking) != told.end()) continue;
    list += (told.empty() ? "" : ";") + tracking;
    told.push_back(tracking);
  }
  Brindle::TrackCustomEventWithContext("local_notification_schedule", {{"local_notifications_list", list}});
}

}  // namespace game

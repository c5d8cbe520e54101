/*
 * Keeps planned notifications in a map by Id and mirrors that map as JSON in one preference entry,
 * so the list outlives a run. The constructor reads the entry back and takes over only what is
 * still to come. Adding and removing change the map first, then write the whole list, then raise
 * their event, so listeners find memory and storage already up to date.
 */
#include "game/publisher/LocalNotificationsDebugModule.h"

#include "engine/base/Culture.h"
#include "engine/base/Json.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"

namespace game {

static constexpr const char* ScheduledNotificationsPrefsKey = "LocalNotificationsDebugModule.ScheduledNotifications";
static const LogChannel& Channel() { return LogChannels::LocalNotifications; }

// The time travels as round-trip text in the invariant culture, so the device's language does not
// alter its form. When reading, the chain of fields replaces the local text, which is why the
// parse has to come after it.
void LocalNotificationsDebugModule::NotificationData::Describe(Fields& f) {
  std::string time = ScheduledTime.Text("o", Culture::Invariant());
  f(NAMED(Id))(NAMED(Type))(NAMED(TrackingId))("ScheduledTime", time)(NAMED(Title))(NAMED(Body));
  if (f.IsReading()) DateTime::TryParse(time, ScheduledTime);
}

// Text that is no object, or lacks "Notifications", gives an empty list without an error. An
// exception while parsing or reading also deletes the entry, so the next start does not fail on it
// again. Entries already due are left out of the map, but stay in the stored text until the next
// Save.
LocalNotificationsDebugModule::LocalNotificationsDebugModule() {
  const std::string stored = Preferences::GetText(ScheduledNotificationsPrefsKey);
  if (stored.empty()) return;
  try {
    std::vector<NotificationData> list;
    if (const Json json = ParseJson(stored); json.is_object() && json.contains("Notifications")) FromJson(json["Notifications"], list);
    for (NotificationData& one : list)
      if (one.ScheduledTime > DateTime::Now()) m_scheduledNotificationsById[one.Id] = one;
  } catch (const std::exception& error) {
    Channel().LogError(std::string("Failed to deserialize notification data: ") + error.what() + ". Starting with empty collection.");
    ClearPersistedData();
  }
}

std::vector<LocalNotificationsDebugModule::NotificationData> LocalNotificationsDebugModule::ScheduledNotifications() const {
  std::vector<NotificationData> list;
  for (const auto& [id, one] : m_scheduledNotificationsById) list.push_back(one);
  return list;
}

void LocalNotificationsDebugModule::AddScheduledNotification(NotificationData data) {
  Channel().LogDebug("Notification scheduled:\n" + JsonText(ToJson(data), 2));
  m_scheduledNotificationsById[data.Id] = data;
  Save();
  OnNotificationScheduled.Raise(data);
}

void LocalNotificationsDebugModule::RemoveScheduledNotification(const std::string& id) {
  const NotificationData* found = m_scheduledNotificationsById.Find(id);
  if (!found) return;
  // A copy, because Remove takes away the entry that the pointer leads to, while the event still
  // needs its data.
  const NotificationData data = *found;
  Channel().LogDebug("Notification removed:\n" + JsonText(ToJson(data), 2));
  m_scheduledNotificationsById.Remove(data.Id);
  Save();
  OnNotificationRemoved.Raise(data);
}

void LocalNotificationsDebugModule::ClearAllScheduledNotifications() {
  Channel().LogDebug("All scheduled notifications cleared.");
  m_scheduledNotificationsById = {};
  ClearPersistedData();
  OnNotificationRemoved.Raise({});
}

void LocalNotificationsDebugModule::ClearPersistedData() { Preferences::Delete(ScheduledNotificationsPrefsKey); }

// Writes the full list each time. The key "Notifications" has to match the one the constructor
// looks for.
void LocalNotificationsDebugModule::Save() const {
  Preferences::Set(ScheduledNotificationsPrefsKey, JsonText({{"Notifications", ToJson(ScheduledNotifications())}}));
}

}  // namespace game

/*
 * Lists the scheduled notifications, the earliest first, as pills that are reused from one refresh
 * to the next. While the widget is enabled, the module's events for added and removed
 * notifications lead to OnChanged. Refresh first retires pills whose notification is gone, then
 * takes a pill for each one that remains. Both steps share a map of active pills by Id and a stock
 * of inactive ones.
 */
#include "game/devtools/LocalNotificationsDebugWidget.h"

#include <algorithm>

#include "engine/base/Culture.h"
#include "engine/base/Enum.h"
#include "game/publisher/LocalNotificationManager.h"

namespace game {

using Pill = LocalNotificationsDebugWidgetNotificationPill;

void Pill::InitWithNotificationData(const LocalNotificationsDebugModule::NotificationData& data) {
  NotificationData = data;
  m_idText->text = data.Id;
  m_trackingIdText->text = data.TrackingId;
  m_typeText->text = EnumName(data.Type);
  m_titleText->text = data.Title;
  m_bodyText->text = data.Body;
  // The invariant culture keeps the date the same whatever the device's language.
  m_scheduledTimeText->text = data.ScheduledTime.Text("yyyy-MM-dd HH:mm", Culture::Invariant());
}

void Pill::Describe(Fields& f) {
  f(NAMED(m_idText))(NAMED(m_trackingIdText))(NAMED(m_typeText))(NAMED(m_titleText))(NAMED(m_bodyText));
  f(NAMED(m_scheduledTimeText))(NAMED(m_foldoutToggle));
}

// Null without a manager, in which case the list is simply empty.
static Ptr<LocalNotificationsDebugModule> Module() {
  const auto manager = LocalNotificationManager::Instance();
  return manager ? manager->DebugModule : nullptr;
}

void LocalNotificationsDebugWidget::Describe(Fields& f) { f(NAMED(m_notificationPillPrefab))(NAMED(m_notificationsListContainer)); }

void LocalNotificationsDebugWidget::OnEnabled() {
  if (const auto module = Module()) {
    module->OnNotificationScheduled.Add(this, &LocalNotificationsDebugWidget::OnChanged);
    module->OnNotificationRemoved.Add(this, &LocalNotificationsDebugWidget::OnChanged);
  }
  // Catches up with changes made while the widget was disabled and not subscribed.
  Refresh();
}

void LocalNotificationsDebugWidget::OnDisabled() {
  if (const auto module = Module()) {
    module->OnNotificationScheduled.RemoveAll(this);
    module->OnNotificationRemoved.RemoveAll(this);
  }
}

LocalNotificationsDebugWidget::Pill LocalNotificationsDebugWidget::TakePill(const std::string& id) {
  // The lookup adds an empty entry for an unknown id, and as pill is a reference, filling it below
  // also registers it. The order is the pill in use, then a retired one, then a new one.
  Pill& pill = m_activePillsById[id];
  if (!pill && !m_inactivePills.empty()) {
    pill = m_inactivePills.back();
    m_inactivePills.pop_back();
    // Only a pill that passes to another notification is folded; one still in use stays as the
    // user left it.
    pill->SetExpanded(false);
  }
  if (!pill) pill = Instantiate(m_notificationPillPrefab, {.parent = m_notificationsListContainer});
  return pill;
}

void LocalNotificationsDebugWidget::Refresh() {
  const auto module = Module();
  auto planned = module ? module->ScheduledNotifications() : std::vector<LocalNotificationsDebugModule::NotificationData>();
  std::stable_sort(planned.begin(), planned.end(), [](const auto& a, const auto& b) { return a.ScheduledTime < b.ScheduledTime; });
  // Runs before pills are taken, so that those freed here can serve new notifications at once.
  std::erase_if(m_activePillsById, [&](const auto& entry) {
    if (std::any_of(planned.begin(), planned.end(), [&](const auto& data) { return data.Id == entry.first; })) return false;
    entry.second->object->SetActive(false);
    m_inactivePills.push_back(entry.second);
    return true;
  });
  for (size_t i = 0; i < planned.size(); ++i) {
    const Pill pill = TakePill(planned[i].Id);
    pill->InitWithNotificationData(planned[i]);
    pill->object->SetActive(true);
    // Reused pills keep their old place in the container, so each is moved to its rank: with A at
    // 10:00 and B at 09:00, B gets 0 and A gets 1.
    pill->transform->SetSiblingIndex(int(i));
  }
}

}  // namespace game

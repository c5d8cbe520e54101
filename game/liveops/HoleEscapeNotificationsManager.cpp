/*
 * Schedules and cancels the two kinds of reminder for a run: that it ends soon, and that its last
 * stage is there. Both public schedule calls pick a fixed set of text keys and pass it to
 * ScheduleNotification, which translates them at that moment and hands the texts on. Cancelling
 * goes by Id alone.
 */
#include "game/liveops/HoleEscapeNotificationsManager.h"

#include "game/core/ServiceLocator.h"
#include "game/publisher/GameNotifications.h"
#include "game/system/LocalizationService.h"

namespace game {

using Manager = HoleEscapeNotificationsManager;

const Manager::NotificationConfig Manager::NotificationConfigs::OneHourLeft{
    "HoleEscape_OneHourLeft", "TXT_HOLE_ESCAPE_NOTIFICATION_1H_LEFT_TITLE", "TXT_HOLE_ESCAPE_NOTIFICATION_1H_LEFT_BODY"};
// It borrows the Id of OneHourLeft, so cancelling that Id covers both wordings. It also copies
// from that object, which therefore has to be defined above it.
const Manager::NotificationConfig Manager::NotificationConfigs::OverByMorning{
    OneHourLeft.Id, "TXT_HOLE_ESCAPE_NOTIFICATION_BY_MORNING_TITLE", OneHourLeft.BodyKey};
const Manager::NotificationConfig Manager::NotificationConfigs::LastStage{
    "HoleEscape_LastStage", "TXT_HOLE_ESCAPE_NOTIFICATION_LAST_STAGE_TITLE", "TXT_HOLE_ESCAPE_NOTIFICATION_LAST_STAGE_BODY"};

void Manager::ScheduleNotification(const NotificationConfig& notification, DateTime scheduledDate, const std::string& trackingId,
                                   DateTime end) {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  // Without the localization service there is no text to show, so nothing is scheduled.
  if (!texts) return;
  GameNotificationsUtils::ScheduleNotification(notification.Id, texts->GetTranslation(notification.TitleKey),
                                               texts->GetTranslation(notification.BodyKey), trackingId, scheduledDate, true, end);
}

void Manager::ScheduleOneHourLeftLocalNotification(DateTime end) {
  // The call's own time is used, not end minus an hour; when it falls on the evening before, the
  // title changes to match.
  const auto call = GameNotificationsUtils::GetLastCall(end);
  ScheduleNotification(call.isOnEveningBefore ? NotificationConfigs::OverByMorning : NotificationConfigs::OneHourLeft, call.time,
                       "hole_escape_1h_left", end);
}

void Manager::ScheduleLastStageLocalNotification(DateTime dateTime, DateTime end) {
  ScheduleNotification(NotificationConfigs::LastStage, dateTime, "hole_escape_last_stage", end);
}

void Manager::UnscheduleAllNotifications() {
  GameNotificationsUtils::CancelNotification(NotificationConfigs::OneHourLeft.Id);
  GameNotificationsUtils::CancelNotification(NotificationConfigs::LastStage.Id);
}

}  // namespace game

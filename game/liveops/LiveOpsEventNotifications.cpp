/*
 * Plans the notifications that surround a tournament. Three have times that follow from its dates:
 * one late in its run, one at its end, and one for the next day's tournament. The teasing one
 * depends on the scores, so OnBeforeNotificationSchedule works it out for the running tournaments
 * by playing the rivals' progress forward. All of them go through Schedule, which forms the id
 * from the title and a suffix, and CancelNotifications has to form the same id to find them again.
 */
#include "game/core/ServiceLocator.h"
#include "game/liveops/LiveOpsEventScheduler.h"
#include "game/liveops/WeeklyEventsController.h"
#include "game/publisher/GameNotifications.h"
#include "game/system/LocalizationService.h"

namespace game {

static constexpr const char *TEASING_NOTIFICATION_FORMAT = "TXT_LIVE_OPS_TEASING_NOTIFICATION",
                            *READY_NOTIFICATION_KEY = "TXT_LIVE_OPS_READY_NOTIFICATION",
                            *FINISHED_NOTIFICATION_KEY = "TXT_LIVE_OPS_FINISHED_NOTIFICATION",
                            *ENDING_NOTIFICATION_KEY = "TXT_LIVE_OPS_ENDING_NOTIFICATION";

// Used both to schedule and to cancel; the two must agree or the notification isn't found.
static constexpr const char *Finished = "_FinishedEventNotification", *Started = "_EventStartedNotification";

static void Schedule(const LiveOpsEventConfig& config, const char* suffix, const char* trackingPrefix, DateTime utc, DateTime trueUntil,
                     bool rescheduled, const char* key, const std::string& name = {}) {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  // Without translations there is no text to show, so nothing is scheduled.
  if (!texts) return;
  const std::string title = config.NotificationTitle();
  GameNotificationsUtils::ScheduleNotification(title + suffix, title + " " + config.NotificationEmoji, texts->GetTranslation(key, name),
                                               trackingPrefix + config.EventVariantId, utc, rescheduled, trueUntil);
}

void LiveOpsEventScheduler::ScheduleEventReminderNotifications(const LiveOpsEventData& event, const LiveOpsEventConfig& config) {
  ScheduleLastChanceNotification(event, config);
  ScheduleFinishedEventNotification(event, config);
  ScheduleEventStartNotification(event, config);
}

void LiveOpsEventScheduler::ScheduleLastChanceNotification(const LiveOpsEventData& event, const LiveOpsEventConfig& config) {
  // Three quarters of the way: one that runs from 08:00 to 16:00 gives its last chance at 14:00.
  const DateTime time = event.StartDate() + Duration::FromSeconds(0.75 * (event.EndDate() - event.StartDate()).Seconds());
  // With less than a quarter left that moment is gone, and nothing is scheduled.
  if (time > Now())
    Schedule(config, "_LastChanceNotification", "tournament_last_chance|", time, event.EndDate(), true, ENDING_NOTIFICATION_KEY);
}

void LiveOpsEventScheduler::ScheduleFinishedEventNotification(const LiveOpsEventData& event, const LiveOpsEventConfig& config) {
  // DateTime::Max() because a waiting result doesn't go stale, unlike a last chance.
  Schedule(config, Finished, "tournament_finish|", event.EndDate(), DateTime::Max(), true, FINISHED_NOTIFICATION_KEY);
}

void LiveOpsEventScheduler::ScheduleEventStartNotification(const LiveOpsEventData& event, const LiveOpsEventConfig& config) {
  // The next day's tournaments begin when the cooldown ends.
  const DateTime tomorrow = Now() + CooldownLeftFor(config);
  // The first id with a usable config is announced and ends the loop. If the cooldown ends at
  // 00:00 but the present tournament at 03:00, the later time is taken, so the two don't overlap.
  for (const std::string& id : WeeklyEventsController::TomorrowEventIds())
    if (const LiveOpsEventConfigPtr next = LiveOpsConfig::Instance().TryGetConfigFor(id))
      return Schedule(*next, Started, "tournament_start|", std::max(tomorrow, event.EndDate()), tomorrow + Duration::FromDays(1), true,
                      READY_NOTIFICATION_KEY);
}

// The config must be that of the tournament named in the notification: for a start that is the
// next one, not the one before it.
void LiveOpsEventScheduler::CancelNotifications(const LiveOpsEventConfig& config, bool isOver) {
  GameNotificationsUtils::CancelNotification(config.NotificationTitle() + (isOver ? Finished : Started));
}

void LiveOpsEventScheduler::OnBeforeNotificationSchedule() {
  if (!LiveOpsEventActive()) return;
  for (const LiveOpsEventDataPtr& event : GetAllEventsData())
    if (const LiveOpsEventConfigPtr config = LiveOpsConfig::Instance().TryGetConfigFor(event->EventId)) {
      LiveOpsEventDataPtr current;
      if (TryGetEventDataFor(*config, current)) ScheduleEventTeasingNotifications(*config, *current);
    }
}

// Tells the player who leads when the first rival will pass him.
void LiveOpsEventScheduler::ScheduleEventTeasingNotifications(const LiveOpsEventConfig& config, LiveOpsEventData& event) {
  int index = 0;
  // The comma makes PlayersRank fill index before it is compared. Someone who doesn't lead has no
  // lead to lose.
  if (event.CurrentState() != LiveOpsEventData::State::InProgress || (PlayersRank(event, index), index != 0)) return;
  const DateTime start = event.StartDate(), end = event.EndDate();
  // Tries each minute from now until the end against the player's present score. If he has 100 and
  // a rival is at 100 after ten minutes and at 103 after eleven, it is set for the eleventh, since
  // a tie doesn't pass him. If no one gets ahead, nothing is scheduled.
  for (Duration passed = Now() - start; start + passed < end; passed = passed + Duration::FromSeconds(60))
    for (const LiveOpsPlayerData& bot : event.BotPlayers)
      if (CalculateBotScore(event, bot, passed) > event.LocalPlayer->EventScore)
        return Schedule(config, "_TeasingNotification", "tournament_teasing|", start + passed, end, false, TEASING_NOTIFICATION_FORMAT,
                        bot.Name);
}

void LiveOpsEventScheduler::DebugScheduleAllEventNotifications() {
  const LiveOpsEventConfigPtr duck = LiveOpsConfig::Instance().GetConfigFor({LiveOpsEventType::Collect, LiveOpsEventVariant::Duck});
  // A copy, because the ids are overwritten below and the config behind duck is shared.
  LiveOpsEventConfig config = *duck;  // for its words
  config.EventTypeId = "TestType";
  config.EventVariantId = "TestVariant";
  LiveOpsEventData event;
  event.EventId = duck->EventId();
  event.SetCurrentState(LiveOpsEventData::State::InProgress);
  event.StartDateSerializable = LiveOpsEventData::WriteDate(Now());
  // 66 seconds leave room for one full step of the teasing loop, at 60, and put the last chance at
  // about 49.5.
  event.EndDateSerializable = LiveOpsEventData::WriteDate(Now() + Duration::FromSeconds(66));
  event.LocalPlayer = std::make_shared<LiveOpsPlayerData>();
  event.LocalPlayer->EventScore = 100;
  event.BotPlayers = {{"Bot Name Test", -1, 60000}};
  event.BotPlayers[0].MaxScore = 200;
  ScheduleFinishedEventNotification(event, config);
  ScheduleLastChanceNotification(event, config);
  ScheduleEventStartNotification(event, config);
  ScheduleEventTeasingNotifications(config, event);
}

}  // namespace game

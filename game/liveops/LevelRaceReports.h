/*
 * Declares the two outward channels of the level race: notifications that call the player back,
 * and analytics events about his stage. The notifier gets times, ranks and names from its caller
 * and only the range of its delays from the config. The analytics provider asks the service itself
 * for what it reports.
 */
#pragma once
#include <functional>

#include "game/liveops/LevelRaceConfigs.h"

namespace game {

class LevelRaceService;

// Calls the player back while his race runs.
class LevelRaceNotificationsManager : public Object {
public:
  // Id is what a call is cancelled by; the two keys are looked up in the translations.
  struct NotificationConfig {
    const char *Id, *TitleKey, *BodyKey;
  };
  struct NotificationConfigs {
    static constexpr NotificationConfig OneHourLeft{"LevelRace_OneHourLeft", "TXT_LEVEL_RACE_NOTIFICATION_1H_LEFT_TITLE",
                                                    "TXT_LEVEL_RACE_NOTIFICATION_1H_LEFT_BODY"};
    // Shares id and title with OneHourLeft, so both are one call to the system and differ only in
    // the body.
    static constexpr NotificationConfig OverByMorning{OneHourLeft.Id, OneHourLeft.TitleKey, "TXT_LEVEL_RACE_NOTIFICATION_BY_MORNING_BODY"};
    static constexpr NotificationConfig BotCatchUp{"LevelRace_BotCatchUp", "TXT_LEVEL_RACE_NOTIFICATION_BOT_CATCHUP_TITLE",
                                                   "TXT_LEVEL_RACE_NOTIFICATION_BOT_CATCHUP_BODY"};
  };
  explicit LevelRaceNotificationsManager(Ptr<LevelRaceConfig> config) : m_config(std::move(config)) {}
  void ScheduleOneHourLeftNotification(DateTime end, int remainingLevels);
  using BotName = std::function<std::string(int index)>;
  // Names the rival right behind the player, instead of the one named before. A forced delay below 1: one by chance.
  void UpdateBotCatchUpNotification(int playerFinalRank, const std::vector<int>& ongoingRanks, const BotName& botNameGetter,
                                    DateTime localTimeNow, DateTime end, int forcedDelaySeconds = -1);
  static void CancelBotCatchUpNotification();

private:
  static void ScheduleNotification(const NotificationConfig&, DateTime scheduledDate, DateTime end, const char* trackingId,
                                   bool autoReschedule, const std::string& bodyReplacement);
  Ptr<LevelRaceConfig> m_config;
};

class LevelRaceAnalyticsProvider : public Object {
public:
  explicit LevelRaceAnalyticsProvider(Ref<LevelRaceService> service) : m_service(std::move(service)) {}
  void TrackOnJoin() const, TrackStageStart() const, TrackStageFinish() const, OpenProgressScreen() const, TrackEventScore() const;

private:
  // Used without a check by each method but TrackOnJoin, so the service has to be alive when they
  // are called.
  Ref<LevelRaceService> m_service;
};

}  // namespace game

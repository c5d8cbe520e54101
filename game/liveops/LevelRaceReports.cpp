/*
 * Sends the level race's local notifications and its analytics events. The notification half
 * translates texts and hands them to GameNotificationsUtils: the last call depends on when the
 * race ends, the catch-up call on the ranks of the moment. The analytics half reads what it
 * reports from LevelRaceService at the time of the call and passes it through Track to Brindle. So
 * the service has to hold the state to be reported before a method is called.
 */
#include "game/liveops/LevelRaceReports.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/StageProgression.h"
#include "game/liveops/LevelRaceService.h"
#include "game/player/GameData.h"
#include "game/publisher/GameNotifications.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

// ---- Notifications

using Notifier = LevelRaceNotificationsManager;

static void Tell(const std::string& text) { LogChannels::LocalNotifications.LogDebug(text); }

void Notifier::ScheduleNotification(const NotificationConfig& config, DateTime scheduledDate, DateTime end, const char* trackingId,
                                    bool autoReschedule, const std::string& bodyReplacement) {
  const auto texts = ServiceLocator::Global()->Get<LocalizationService>();
  GameNotificationsUtils::ScheduleNotification(config.Id, texts->GetTranslation(config.TitleKey),
                                               texts->GetTranslation(config.BodyKey, bodyReplacement), trackingId, scheduledDate,
                                               autoReschedule, end);
}

// GetLastCall gives the time and tells whether it falls on the evening before the end; then the
// text speaks of the morning instead of the last hour.
void Notifier::ScheduleOneHourLeftNotification(DateTime end, int remainingLevels) {
  const auto call = GameNotificationsUtils::GetLastCall(end);
  ScheduleNotification(call.isOnEveningBefore ? NotificationConfigs::OverByMorning : NotificationConfigs::OneHourLeft, call.time, end,
                       "level_racce_1h_left", false, NumberFormattingUtils::FormatNumber(remainingLevels));
}

// ongoingRanks holds the player's rank first and his rivals' after it, so entry i belongs to rival
// i - 1. The search takes the smallest rank above the player's, and on a tie the first one found.
// With {1, 0, 3, 2} it meets 3, then the nearer 2 at entry 3, and names rival 2.
void Notifier::UpdateBotCatchUpNotification(int playerFinalRank, const std::vector<int>& ongoingRanks, const BotName& botNameGetter,
                                            DateTime localTimeNow, DateTime end, int forcedDelaySeconds) {
  std::string ranks;
  for (const int rank : ongoingRanks) ranks += (ranks.empty() ? "" : ", ") + std::to_string(rank);
  Tell(Format("Updating bot catch up notification. Player final rank: {0}, ongoing ranks: [ {1} ]", playerFinalRank, ranks));
  // Comes before the checks, so that a player who has finished, or has nobody behind him, doesn't
  // keep an older call.
  CancelBotCatchUpNotification();
  if (playerFinalRank >= 0) return Tell("Player has already finished the race, skipping notification schedule.");
  const int playersRank = ongoingRanks.empty() ? -1 : std::max(ongoingRanks[0], -1);
  // 0 can stand for "none found" because entry 0 is the player himself.
  int nearest = 0;
  for (int i = 1; i < int(ongoingRanks.size()); ++i)
    if (ongoingRanks[i] > playersRank && (nearest == 0 || ongoingRanks[i] < ongoingRanks[nearest])) nearest = i;
  if (nearest == 0) return Tell("Not bot was found behind the player, skipping notification schedule.");
  const int bot = nearest - 1, rank = ongoingRanks[nearest];
  Tell(Format("Nearest bot found at index {0} with rank {1}.", bot, rank));
  const int delay = forcedDelaySeconds >= 1
                        ? forcedDelaySeconds
                        : Random::Range(m_config->BotCatchUpNotificationDelayMin, m_config->BotCatchUpNotificationDelayMax);
  const std::string name = botNameGetter ? botNameGetter(bot) : "";
  Tell(Format("Scheduling bot catch up notification in {0} seconds.\nNearest bot: {1} ({2}), rank: {3}", delay, bot, name, rank));
  ScheduleNotification(NotificationConfigs::BotCatchUp, localTimeNow + Duration::FromSeconds(delay), end, "level_race_bot_catch_up", true,
                       name);
}

void Notifier::CancelBotCatchUpNotification() {
  Tell("Cancelling bot catch up notification.");
  GameNotificationsUtils::CancelNotification(NotificationConfigs::BotCatchUp.Id);
}

// ---- Reports

using Reports = LevelRaceAnalyticsProvider;

static void Track(const char* name, Json properties) {
  properties["live_ops_event_type"] = "level_race";
  Brindle::TrackCustomEvent(name, std::move(properties), "custom");
}

// The level number is reported from 1, the stage number as the index stands. Without a
// StageProgression the level name stays empty.
static Json StageProperties(const LevelRaceService& race) {
  const Ref<StageProgression> stages = StageProgression::Instance();
  return {{"live_ops_event_id", race.RaceEventId()},
          {"live_ops_stage_number", race.StageIndex()},
          {"stage_progression_level_number", GameData::CurrentLevelIndex() + 1},
          {"stage_progression_level_name", stages ? stages->CurrentStageName() : ""}};
}

void Reports::TrackOnJoin() const { Track("live_ops_event_join", Json::object()); }
void Reports::TrackStageStart() const { Track("live_ops_event_start", StageProperties(*m_service)); }
void Reports::OpenProgressScreen() const { Track("live_ops_event_leaderboard", {{"stage_index", m_service->StageIndex()}}); }

// Lateness outweighs the rank: even rank 0 is then a "timeout" without a reward. In time, rank 1
// is "won" and reported as 2, while -1, still on his way, is "lost" and reported as 0. A rank the
// pack has no reward for leaves reward_id empty.
void Reports::TrackStageFinish() const {
  const int rank = m_service->PlayerRank();
  const bool isLate = m_service->DidPassEventTime();
  const Ptr<LevelRacePackConfig> pack = m_service->CurrentPack();
  std::string reward;
  if (!isLate && !pack) reward = "fallback";
  if (!isLate && pack && rank >= 0 && rank < int(pack->Rewards.size())) reward = pack->Rewards[rank];
  Json properties = StageProperties(*m_service);
  properties["finish_reason"] = isLate ? "timeout" : rank >= 0 && rank <= 2 ? "won" : "lost";
  properties["rank"] = rank + 1;
  properties["reward_id"] = reward;
  Track("live_ops_event_finish", std::move(properties));
}

// score_diff is fixed, so this fits one call for each level won, made after the progress was
// counted.
void Reports::TrackEventScore() const {
  Track("live_ops_event_score",
        {{"stage_index", m_service->StageIndex()}, {"score_diff", 1}, {"total_score", m_service->CurrentProgress()}});
}

}  // namespace game

/*
 * Turns moments of the start, the home screen and the match into analytics events and hands them
 * to Brindle. Callers pass some of the values; others are read at the time of the call from
 * services and managers, often with 0 or an empty text where one is absent. Steps that belong
 * together are linked by what s_state and CurrentWidgetId remember between calls. So a widget's
 * tap has to come before its tap_buy or close, and a performance measurement has to be started
 * before it can be stopped.
 */
#include "game/publisher/AnalyticsController.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/SkinParameters.h"
#include "game/economy/SkinsManager.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/EatableObjectHintService.h"
#include "game/hud/EmojisService.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/Referee.h"
#include "game/levels/StageProgression.h"
#include "game/meta/BoosterAnalytics.h"
#include "game/meta/RankManager.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/publisher/SdkUtils.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsRecords.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using Storage = sdk::AnalyticsStorageHelper;

// What has to be remembered from one call to the next, so that steps are not sent twice and each
// stop finds the key of its start.
struct AnalyticsState {
  std::set<std::string> trackedShowWidgets;
  std::string scenePerformanceKey;  // none: no scene is watched
  // An entry exists only while that type is being measured, so there is at most one measurement
  // per type.
  std::map<CustomPerformanceTrackingType, std::string> customPerformanceKeys;
  double lastStepTime = 0;
  // How many startup steps have been sent, which is also the index of the next one; 3 means that
  // the funnel is complete.
  int lastStepOrdinalNumber = 0;
};
static PerRun<AnalyticsState> s_state;

static void Send(const std::string& name, Json properties) {
  Brindle::TrackCustomEvent(name, std::move(properties), "custom",
                            {Brindle::AnalyticsProvider::GameAnalytics, Brindle::AnalyticsProvider::QuenzoAnalytics});
}
// Leaves the real time of a moment in the crash reporting data under the moment's name, so that a
// crash can be placed in relation to it.
static void Mark(const char* moment) { Brindle::SetCrashReportingCustomData(moment, Format("@{0}", float(Time::Real()))); }

// Counts from 0, while the events below add 1: index 0 goes out as level 1. So does a call before
// GameData is initialized.
static int LevelIndex() { return GameData::IsInitialized() ? GameData::CurrentLevelIndex() : 0; }
static int Rank() {
  const Ref<RankManager> ranks = FindFirst<RankManager>();
  return ranks ? ranks->CachedRank : 0;
}
static std::string GameModeId() {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  return modes ? GameModeManager::GetModeId(modes->CurrentGameMode()) : "";
}
static std::string MapId() {
  const Ref<MapManager> maps = MapManager::Instance();
  return maps && maps->CurrentMap ? maps->CurrentMap->MapId() : "";
}
// A missing inventory gives 0 as well, so the events cannot tell it from an empty balance.
static int Amount(ResourceType type) {
  const auto inventory = ServiceLocator::FindGlobal<InventoryService>();
  return inventory ? inventory->GetResourceAmount(type) : 0;
}
static std::string QualityName() {
  const auto quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>();
  return quality ? EnumName(quality->GetQualityLevel()) : "";
}

// ---- The match

StageProgressAnalyticsData::StageProgressAnalyticsData(int levelNumber, std::string stageName, std::string mapName,
                                                       const std::vector<Ref<ILevelGoalData>>& goals)
    : LevelNumber(levelNumber), StageName(std::move(stageName)), MapName(std::move(mapName)) {
  // Empty for the first goal and a comma from then on, so that no list begins or ends with one.
  // Two goals with targets 10 and 5 give "10,5" in ObjectiveVal.
  const char* comma = "";
  for (const Ref<ILevelGoalData>& goal : goals) {
    // Skipped before anything is appended, which keeps the three lists in step: the second entry
    // of each belongs to the same goal.
    if (!goal) continue;
    // An Eat goal for one particular object is described by that object's name; the others, and an
    // Eat goal without an object, by the name of their type.
    const bool isThing = goal->GoalType() == LevelGoalType::Eat && goal->UniqueObjectItem();
    ObjectiveDescription += comma + (isThing ? goal->UniqueObjectItem()->name : EnumName(goal->GoalType()));
    ObjectiveVal += comma + std::to_string(goal->GoalTarget());
    ObjectiveType += comma;
    ObjectiveType += goal->Kind().nameInAnalytics;
    comma = ",";
  }
}

void AnalyticsController::GameStart() {
  Mark("GameStarted");
  const Ref<SkinsManager> skins = SkinsManager::Instance();
  const Ref<SkinParameters> skin = skins ? skins->GetCurrentSelectedSkin() : Ref<SkinParameters>();
  const Ref<Referee> match = Referee::Instance();
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  // The ordinal adds 1 to the game count here, while GameEnd sends the count as it is. Both name
  // the same match only if the count goes up by one in between.
  Json properties{{"game_mode", GameModeId()},
                  {"equipped_skin", skin ? skin->id : ""},
                  {"death_count", match ? match->DeathCount : 0},
                  {"successful_game_count", Storage::GetSuccessfulGameCount()},
                  {"map", MapId()},
                  {"level", LevelIndex() + 1},
                  {"ordinal", Storage::GetGameCount() + 1},
                  {"activated_boosters", BoosterAnalytics::GetActivePreGameBoosters()},
                  {"win_streak", streak ? streak->PersistedData().CurrentWinStreak : 0},
                  {"start_location", GameStartLocation},
                  {"energy_balance", Amount(ResourceType::EnergyGameplay)},
                  {"energyDelta", EnergySystemService::FindActive() ? -1 : 0}};
  // The goals and the level service add their own entries to the same properties, so both must
  // have their turn before these are moved into the game parameters below.
  if (Ptr<LevelGoalService> goals; ServiceLocator::TryGetSceneService(goals)) goals->TrackGameStartAnalytics(properties);
  if (const auto levels = ServiceLocator::FindGlobal<LevelsService>()) levels->AddLevelParamsToTrackingParams(properties);
  sdk::GameStartedParameters game;
  game.level = game.levelDefinitionID = std::to_string(LevelIndex() + 1);
  game.eventProperties = std::move(properties);
  Brindle::OnGameStarted(game);
}

static int MinBotLevel(const GameSessionService& session) {
  // 0 stands for none found yet, which takes for granted that living bots have levels above 0.
  // Living bots at 5, 3 and 7 beside a dead one at 1 give 3; without living bots it stays 0.
  int lowest = 0;
  for (const Ref<Hole>& hole : session.CurrentHoles)
    if (hole && hole->IsBot && !hole->IsDead && (!lowest || hole->Level < lowest)) lowest = hole->Level;
  return lowest;
}

static int RemainingPoints(const GameSessionService& session) {
  int points = 0;
  // A thing that is already falling no longer counts as remaining. GameEnd sends this sum next to
  // the total for the map, so the two can be compared.
  for (const Ref<FallingObject>& thing : session.StaticFallingObjects)
    if (thing && !thing->IsFalling()) points += thing->Points;
  return points;
}

// Shared by GameEnd and the countdown event, so that both send these counts under the same keys. A
// scene without either service reports 0 instead of dropping the keys.
static void AddHelpCounts(Json& properties) {
  Ptr<EmojisService> emojis;
  Ptr<EatableObjectHintService> hints;
  ServiceLocator::TryGetSceneService(emojis);
  ServiceLocator::TryGetSceneService(hints);
  properties["total_emojis_presented"] = emojis ? emojis->TotalEmojisPresented() : 0;
  properties["hints_consumed"] = hints ? hints->HintsConsumed : 0;
  properties["hints_presented"] = hints ? hints->HintsPresented : 0;
}

static Json ToMap(const OrderedMap<std::string, int>& scores) {
  // Starts as an object because a Json without any entries would otherwise be null, and a match
  // without extra scores should still send a map.
  Json map = Json::object();
  for (const auto& [name, score] : scores) map[name] = score;
  return map;
}

// Counts the continues used after one kind of ending: GameEnd sends those after Timeout as
// play_on_used and those after Eaten as revive_used.
static int Continues(EndGameResult after) {
  const auto offers = ServiceLocator::FindGlobal<ContinueOfferService>();
  if (!offers) return 0;
  return int(std::count_if(offers->ContinuesUsed().begin(), offers->ContinuesUsed().end(),
                           [&](const ContinueOfferService::ContinueData& used) { return used.GameResult == after; }));
}

// The report carries the match's own numbers, but level, map, mode and balances are read now. Call
// this before the current level index moves on, or the match is filed under the next level.
void AnalyticsController::GameEnd(const MatchReport& report) {
  Mark("GameEnded");
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  const Ref<Referee> match = Referee::Instance();
  const Ref<Hole> hole = match ? match->CurrentHole() : Ref<Hole>();
  // A life is reported as lost for any result but Success, and only where a lives system is
  // active. This just fills lives_delta; the balance is not touched here.
  const bool losesLife = LivesSystemService::FindActive() && report.result != EndGameResult::Success;
  Json properties{{"kills", report.kills},
                  {"rank_level", Rank()},
                  {"game_mode", GameModeId()},
                  {"leaderboard_position", report.position},
                  {"skin", hole && hole->CurrentSkinParameters ? hole->CurrentSkinParameters->name : ""},
                  {"death_count", report.deathCount},
                  {"mass_collected", report.objectsEaten},
                  {"hole_size", report.holeSize},
                  {"total_bots", report.totalBots},
                  {"successful_game_count", Storage::GetSuccessfulGameCount()},
                  {"map", MapId()},
                  {"spawn_group_index", report.spawnGroupIndex},
                  {"level", LevelIndex() + 1},
                  {"ordinal", Storage::GetGameCount()},
                  {"activated_boosters", BoosterAnalytics::GetActivePreGameBoosters()},
                  {"play_on_used", Continues(EndGameResult::Timeout)},
                  {"revive_used", Continues(EndGameResult::Eaten)},
                  {"game_time_elapsed", report.seconds},
                  {"stars_acquired", levels ? levels->GetLevelPersistentData(LevelIndex())->StarsEarned : 0},
                  {"lives_balance", Amount(ResourceType::Lives)},
                  {"lives_delta", losesLife ? -1 : 0},
                  {"min_bot_level", match ? MinBotLevel(match->Session()) : 0},
                  {"remaining_map_static_points", match ? RemainingPoints(match->Session()) : 0},
                  {"total_map_static_points", match ? match->Session().TotalStaticFallingObjectsPoints : 0}};
  AddHelpCounts(properties);

  Json scores = ToMap(report.additionalScores);
  Ptr<EndOfLevelMechanicService> endOfLevel;
  ServiceLocator::TryGetSceneService(endOfLevel);
  // The handler's scores must be in the map before it is converted in the next step; later
  // additions would not reach the event.
  if (endOfLevel) endOfLevel->CurrentEndOfLevelMechanicHandler->AddAdditionalScores(scores);
  properties["additional_scores"] = AnalyticsUtil::ConvertToJson(scores);
  // Reading the value as a string relies on ConvertToJson giving text and not a nested object; the
  // Json library throws on a type mismatch.
  LogChannels::Analytics.LogDebug("GameEnd: additional_scores: " + properties["additional_scores"].get<std::string>());

  // Here the handler gets the properties themselves, after its scores went in above. Like the
  // chests, goals and levels that follow, it must write before the properties are moved into the
  // game parameters.
  if (endOfLevel) endOfLevel->CurrentEndOfLevelMechanicHandler->TrackAnalytics(properties, report.result);
  if (const auto chests = ServiceLocator::FindGlobal<ChestRewardsService>()) chests->TryTrackAnalytics(properties);
  if (Ptr<LevelGoalService> goals; ServiceLocator::TryGetSceneService(goals)) goals->TrackGameFinishAnalytics(properties);
  if (levels) levels->AddLevelParamsToTrackingParams(properties);
  sdk::GameFinishedParameters game;
  game.status = report.result == EndGameResult::Success;
  // The duration goes out in milliseconds, while game_time_elapsed above stays in seconds: 92.5
  // seconds give 92500 here.
  game.gameDuration = ToInt(report.seconds * 1000);
  game.score = float(report.score);
  game.level = game.levelDefinitionID = std::to_string(LevelIndex() + 1);
  game.eventProperties = std::move(properties);
  Brindle::OnGameFinished(game);
}

void AnalyticsController::TrackGameCountdownSeconds(int kills, float timeSinceStartOfTheGameInSeconds, int objectsEaten, float holeSize,
                                                    int totalBots, float goalPercentage,
                                                    const OrderedMap<std::string, int>& additionalScores) {
  // The scores are converted as in GameEnd, but hold only what the caller passes: no end-of-level
  // handler adds to them here.
  Json context{{"kills", kills},
               {"game_time_elapsed", timeSinceStartOfTheGameInSeconds},
               {"mass_collected", objectsEaten},
               {"hole_size", holeSize},
               {"total_bots", totalBots},
               {"additional_scores", AnalyticsUtil::ConvertToJson(ToMap(additionalScores))},
               {"goal_percentage", goalPercentage}};
  AddHelpCounts(context);
  Brindle::TrackCustomEventWithContext("game_seconds_data", std::move(context));
}

void AnalyticsController::HalfTimeTriggered(float score, int kills, int level, const std::string& gameType, int halfTimeNumber) {
  // The level parameter goes out as rank_level and gameType as game_mode. The events below use
  // partly different keys for the same parameters, so they cannot share one set of properties
  // without changing what is sent.
  Json properties{{"game_count", Storage::GetGameCount()},
                  {"score", score},
                  {"kills", kills},
                  {"rank_level", level},
                  {"game_mode", gameType},
                  {"half_time_number", halfTimeNumber},
                  {"game_round_id", Storage::GetGameRoundId()}};
  Mark("HalfTimeShown");
  Send("half_time_countdown", std::move(properties));
}

void AnalyticsController::ExtraTimeTriggered(float score, int kills, int level, const std::string& gameType) {
  Mark("ExtraTimeShown");
  // Here gameType is sent as game_type, unlike in the half-time and revenge events.
  Send("Extra_Time_Trigger",
       {{"game_count", Storage::GetGameCount()}, {"score", score}, {"kills", kills}, {"rank_level", level}, {"game_type", gameType}});
}
void AnalyticsController::RevengeUsed(float score, int kills, int level, const std::string& gameType) {
  Mark("RevengeUsed");
  // Here the level is sent as level_number, not as rank_level.
  Send("Revenge_Used",
       {{"game_count", Storage::GetGameCount()}, {"score", score}, {"kills", kills}, {"level_number", level}, {"game_mode", gameType}});
}
void AnalyticsController::PileUpShown(double massCollected, double totalBefore, double totalAfter, bool RV_used, bool skin_unlocked) {
  Mark("Pile Up Used");
  Send("pile_up_shown", {{"game_count", Storage::GetGameCount()},
                         {"mass_collected", massCollected},
                         {"total_mass_before", totalBefore},
                         {"total_mass_after", totalAfter},
                         {"RV_used", RV_used},
                         {"skin_unlocked", skin_unlocked}});
}

// Names and objectives come from AnalyticsData, which must describe this stage before the call.
// Only the level number is read afresh, from the current index.
void AnalyticsController::StageProgressionMatchStart() {
  Brindle::TrackCustomEvent("m3d_start",
                            {{"level", LevelIndex() + 1},
                             {"level_name", AnalyticsData.StageName},
                             {"objective_type", AnalyticsData.ObjectiveType},
                             {"objective_desc", AnalyticsData.ObjectiveDescription},
                             {"objective_val", AnalyticsData.ObjectiveVal},
                             {"map", AnalyticsData.MapName}},
                            "custom");
}

// Stores the values as they are now, so it has to be called again whenever the level or stage
// changes. The name comes from the running StageProgression if there is one, otherwise from the
// level service, and is empty without either.
void AnalyticsController::UpdateStageProgressionAnalyticsContext() {
  const Ref<StageProgression> stages = FindFirst<StageProgression>();  // none yet at the start
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  Brindle::AddPEXASessionContextParameter("stage_progression_level_number", LevelIndex() + 1);
  Brindle::AddPEXASessionContextParameter("stage_progression_level_name", stages   ? stages->CurrentStageName()
                                                                          : levels ? levels->StageName()
                                                                                   : "");
}

// ---- Home

void AnalyticsController::MainView() {
  Mark("MainView");
  // Rank and mode have fallbacks, the total mass has none: PlayerData must exist by the time the
  // main view is reported.
  Send("mainview", {{"game_count", Storage::GetGameCount()},
                    {"rank_level", Rank()},
                    {"game_mode", GameModeId()},
                    {"total_mass", PlayerData::Instance()->TotalMass()},
                    {"control_type", "Default"}});
}

void AnalyticsController::RVButtonDisplayed(const std::string& trackingId) { Brindle::OnRewardedVideoButtonShown(trackingId); }

void AnalyticsController::GameModeClicked(const std::string& mode, const std::string& previousMode) {
  Mark("game_mode_clicked");
  Send("game_mode_clicked", {{"game_count", Storage::GetGameCount()}, {"mode_chosen", mode}, {"mode_previous", previousMode}});
}

// Sends one step of the widget funnel: 1 show, 2 tap, 3 tap_buy, 4 close. An empty id is logged as
// an error and nothing is sent.
static void SendWidgetStep(const std::string& widgetId, int number, const char* name) {
  if (widgetId.empty()) return LogChannels::Analytics.LogError("Cannot track home widget event: widget name is null or empty");
  Brindle::TrackCustomEventWithContext("lobby_offer_widget_funnel", {{"widget_id", widgetId}, {"step_number", number}, {"step_name", name}},
                                       "custom", {Brindle::AnalyticsProvider::GameAnalytics, Brindle::AnalyticsProvider::QuenzoAnalytics});
}

void AnalyticsController::TrackHomeWidgetShow(const std::string& widgetId) {
  // A widget's show step goes out once until ResetHomeWidgetTracking empties the set, however
  // often the widget is displayed.
  if (s_state->trackedShowWidgets.contains(widgetId)) return;
  SendWidgetStep(widgetId, 1, "show");
  // An empty id is not remembered, so each further attempt logs its error again.
  if (!widgetId.empty()) s_state->trackedShowWidgets.insert(widgetId);
}
void AnalyticsController::TrackHomeWidgetTap(const std::string& widgetId) {
  // Remembered for the step that follows, as tap_buy and close are called without an id. Another
  // tap replaces it.
  CurrentWidgetId = widgetId;
  SendWidgetStep(widgetId, 2, "tap");
}
void AnalyticsController::TrackHomeWidgetTapBuy() {
  // Taking the id out as it is sent means that a tap leads to either tap_buy or close, not both: a
  // close after tap_buy finds no id and sends nothing.
  if (!CurrentWidgetId.empty()) SendWidgetStep(std::exchange(CurrentWidgetId, {}), 3, "tap_buy");
}
void AnalyticsController::TrackHomeWidgetClose() {
  if (!CurrentWidgetId.empty()) SendWidgetStep(std::exchange(CurrentWidgetId, {}), 4, "close");
}
// Afterwards widgets can report their show step anew, and a tap still waiting for its buy or close
// is forgotten.
void AnalyticsController::ResetHomeWidgetTracking() {
  s_state->trackedShowWidgets.clear();
  CurrentWidgetId.clear();
}

// ---- The start

void AnalyticsController::StartupFunnelStep() {
  static constexpr const char *s_atHome[] = {"splash_screen", "home_screen_animation", "home_screen_loaded"},
                              *s_inMatch[] = {"splash_screen", "stage_load_start", "stage_loaded"};
  // A reference, so the increment at the end is stored in s_state for the next call.
  int& ordinal = s_state->lastStepOrdinalNumber;
  // Both rows have three names, with indexes 0 to 2; a fourth call would read past their end.
  if (ordinal > 2) return Log::Write(LogType::Warning, "Startup funnel is already completed");
  const double now = Time::Real();
  // The first step has no predecessor and so reports a time of 0. Calls at 2.0, 3.5 and 6.0
  // seconds send 0, 1.5 and 2.5.
  if (!ordinal) s_state->lastStepTime = now;
  Brindle::TrackCustomEvent("startup_funnel",
                            {{"step_name", (gameStartedAtHome ? s_atHome : s_inMatch)[ordinal]},
                             {"step_ordinal_number", ordinal},
                             {"step_time", float(now - s_state->lastStepTime)}},
                            "custom");
  s_state->lastStepTime = now;
  ++ordinal;
}

void AnalyticsController::RemoteConfigCompleted(const std::string& description, int64_t responseCode, bool hasCache, bool timeout) {
  Send("remote_config_received", {{"timeout", timeout}, {"error", description}, {"response_code", responseCode}, {"has_cache", hasCache}});
}

// ---- How smoothly it runs

void AnalyticsController::TrackPerformanceLocation(PerformanceLocation location, std::string prefix) {
  CurrentPerformanceLocation = location;
  CurrentPerformanceLocationPrefix = std::move(prefix);
  // Read from the member because the parameter has just been moved from. A prefix "a" and a
  // location named B give "a_B"; without a prefix it is just "B".
  const std::string& before = CurrentPerformanceLocationPrefix;
  Brindle::AddPEXASessionContextParameter("location", before.empty() ? EnumName(location) : before + "_" + EnumName(location));
}

void AnalyticsController::StartTrackScenePerformance(const std::string& sceneName) {
  // Only one scene is measured at a time, so a measurement still running is closed under its own
  // key before the new one begins.
  StopTrackScenePerformance();
  // The quality level is part of the key, which keeps measurements of one scene at different
  // levels apart. "Main" at a level named "High" gives "main|high"; without a quality service it
  // ends in the bar.
  const std::string key = ToLower(sceneName + "|" + QualityName());
  Brindle::StartTrackScenePerformance(key);
  s_state->scenePerformanceKey = key;
  LogChannels::Analytics.LogDebug("StartTrackScenePerformance: With key " + key);
}

void AnalyticsController::StopTrackScenePerformance() {
  // Stopping with nothing running is normal, as every start comes through here first, so it passes
  // without a warning.
  if (s_state->scenePerformanceKey.empty()) return;
  Brindle::StopTrackScenePerformance();
  // Emptying the key marks the scene as no longer watched, so a second stop does nothing.
  LogChannels::Analytics.LogDebug("StopTrackScenePerformance: With key " + std::exchange(s_state->scenePerformanceKey, {}));
}

void AnalyticsController::StartTrackCustomPerformance(CustomPerformanceTrackingType type, const std::string& sceneName,
                                                      const std::string& scenarioName) {
  // Puts in an empty key if the type is not running yet and otherwise leaves the old entry alone.
  // One lookup thus both checks and reserves the place.
  const auto [running, isNew] = s_state->customPerformanceKeys.try_emplace(type);
  // A second start of the same type is refused and the first goes on under its key. The caller has
  // to stop it first, even for another scene or scenario.
  if (!isNew)
    return LogChannels::Analytics.LogWarning(
        Format("StartTrackCustomPerformance: Tracking of type {0} already started with key {1}", type, running->second));
  // "Main", "High" and "Boss" give "main|high|boss". The key is kept in the map because the stop
  // is called with the type alone.
  running->second = ToLower(sceneName + "|" + QualityName() + "|" + scenarioName);
  Brindle::StartTrackCustomPerformance(running->second);
  LogChannels::Analytics.LogDebug(Format("StartTrackCustomPerformance: Tracking of type {0} with key {1}", type, running->second));
}

void AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType type) {
  // Takes the entry out of the map but keeps it in hand, so the type is free for a new start while
  // its key can still be passed on and logged. An empty result means that nothing of this type was
  // running.
  const auto running = s_state->customPerformanceKeys.extract(type);
  if (!running) return LogChannels::Analytics.LogWarning(Format("StopTrackCustomPerformance: Tracking of type {0} not started", type));
  Brindle::StopTrackCustomPerformance(running.mapped());
  LogChannels::Analytics.LogDebug(Format("StopTrackCustomPerformance: Tracking of type {0} with key {1}", type, running.mapped()));
}

}  // namespace game

#pragma once
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

enum class EndGameResult;
struct ILevelGoalData;

enum class PerformanceLocation { Init, Preload, Loading, Menu, NormalMode, Endless, BattleRoyale, SpeedRun };
enum class CustomPerformanceTrackingType { InGameInterval, InGameHalfTime, InfiniteTower, CloudAnimationIn, CloudAnimationOut, BannerSwap };

struct StageProgressAnalyticsData {  // a level, as reports describe it
  int LevelNumber = 0;
  std::string StageName, MapName;
  std::string ObjectiveDescription, ObjectiveVal, ObjectiveType;  // each goal's, with commas between
  StageProgressAnalyticsData() = default;
  StageProgressAnalyticsData(int levelNumber, std::string stageName, std::string mapName, const std::vector<Ref<ILevelGoalData>>& goals);
};

struct MatchReport {  // what the player has reached when a match ends
  EndGameResult result;
  int score = 0, kills = 0, deathCount = 0, objectsEaten = 0;
  float holeSize = 0;
  int totalBots = 0, spawnGroupIndex = 0;
  float seconds = 0;
  OrderedMap<std::string, int> additionalScores;
  int position = 0;  // the first one is 1
};

// Reports what the player does. All of it may be called at any time; what isn't there at that moment is reported as nothing.
struct AnalyticsController {
  // ---- The match
  struct GameStartLocations {
    static constexpr const char *Undefined = "", *SagaMap = "saga_map", *RetryScreen = "retry_screen", *Map4X = "4x_map",
                                *LiveOpsScreen = "liveops_screen", *SpecialModeScreen = "special_mode_screen",
                                *SpecialModeLobbyButton = "special_mode_lobby_button";
  };
  static inline std::string GameStartLocation;  // where the next match is started from: the screen that starts it says so
  static void GameStart();
  static void GameEnd(const MatchReport&);
  static void TrackGameCountdownSeconds(int kills, float timeSinceStartOfTheGameInSeconds, int objectsEaten, float holeSize, int totalBots,
                                        float goalPercentage, const OrderedMap<std::string, int>& additionalScores);  // now and then
  static void HalfTimeTriggered(float score, int kills, int level, const std::string& gameType, int halfTimeNumber);
  static void ExtraTimeTriggered(float score, int kills, int level, const std::string& gameType);
  static void RevengeUsed(float score, int kills, int level, const std::string& gameType);
  static void PileUpShown(double massCollected, double totalBefore, double totalAfter, bool RV_used, bool skin_unlocked);
  static inline StageProgressAnalyticsData AnalyticsData;  // of the current level
  static void StageProgressionMatchStart();
  static void UpdateStageProgressionAnalyticsContext();

  // ---- Home
  static void MainView();
  static void RVButtonDisplayed(const std::string& trackingId);
  static void GameModeClicked(const std::string& mode, const std::string& previousMode);
  // A widget is shown, tapped, and then its offer taken or closed.
  static void TrackHomeWidgetShow(const std::string& widgetId);  // once until the home screen is left
  static void TrackHomeWidgetTap(const std::string& widgetId);
  static void TrackHomeWidgetTapBuy();
  static void TrackHomeWidgetClose();
  static void ResetHomeWidgetTracking();
  static inline std::string CurrentWidgetId;  // tapped, and neither taken nor closed yet

  // ---- The start, once in a run
  static inline bool gameStartedAtHome = true;
  static void StartupFunnelStep();
  static void RemoteConfigCompleted(const std::string& description, int64_t responseCode, bool hasCache, bool timeout);

  // ---- How smoothly it runs, and where
  static inline PerformanceLocation CurrentPerformanceLocation = PerformanceLocation::Init;
  static inline std::string CurrentPerformanceLocationPrefix;
  static void TrackPerformanceLocation(PerformanceLocation, std::string prefix = {});
  static void StartTrackScenePerformance(const std::string& sceneName);  // ends the one before
  static void StopTrackScenePerformance();
  static void StartTrackCustomPerformance(CustomPerformanceTrackingType, const std::string& sceneName, const std::string& scenarioName);
  static void StopTrackCustomPerformance(CustomPerformanceTrackingType);

  // ---- Rewarded videos, by what they give
  static constexpr const char *RV_Extra_Time = "extra_time", *RV_Half_Time_Boost = "half_time_boost", *RV_Revive_Bigger = "revive_bigger",
                              *RV_Get_Revenge = "get_revenge", *RV_Double_XP = "DoubleXP",
                              *RV_GlobalLeaderboardDouble_XP = "RV_GlobalLeaderboardDouble_XP", *RV_Get_Game_Mode = "GetGameMode",
                              *RV_Play_Bigger = "PlayBigger", *RV_Fill_Daily_Reward = "FillDailyReward",
                              *RV_Double_Daily_Reward = "DoubleDailyReward", *RV_Double_OfflineRewards = "DoubleOfflineRewards",
                              *RV_SkipMission = "SkipMission", *RV_Revive_PowerUp = "Revive_PowerUp_",
                              *RV_Half_Time_PowerUp = "Half_Time_PowerUp", *RV_Mission_Rewawd_Double = "RV_Mission_Rewawd_Double",
                              *RV_EndLevelStatDouble = "RV_EndLevelStatDouble", *RV_UnlockSkin = "RV_UnlockSkin",
                              *RV_BellyUnlock = "RV_BellyUnlock", *RV_Play_Special_Map = "RV_Special_Map",
                              *RV_Play_Special_Map_V2 = "RV_Special_Map_V2", *RV_Play_Special_Mode = "rv_for_special_mode",
                              *RV_Chestroom_MoreKeys = "chestroom_moreKeys", *RV_AddLife = "lives_for_rv_level_start",
                              *RV_AddEnergy = "energy_for_rv_level_start", *RV_Double_Gameplay_Reward = "DoubleGameplayReward",
                              *RV_Double_Gold = "double_gold";
};

}  // namespace game

#pragma once
#include <string>

#include "engine/base/OrderedMap.h"
#include "game/core/Singleton.h"

namespace game {
enum class EndGameResult;

enum class PerformanceLocation { Init, Preload, Loading, Menu, NormalMode, Endless, BattleRoyale, SpeedRun };
enum class CustomPerformanceTrackingType { InGameInterval, InGameHalfTime, InfiniteTower, CloudAnimationIn, CloudAnimationOut, BannerSwap };

// Reports what the player does. All of it may be called where no controller exists.
class AnalyticsController : public SingletonMBNotDestroyable<AnalyticsController> {
public:
  static void InitBrindle() {}
  static void GameStart() {}
  static void GameEnd(EndGameResult, bool /*win*/, int /*score*/, int /*kills*/, int /*deathCount*/, int /*objectsEaten*/,
                      float /*holeSize*/, int /*totalBots*/, int /*spawnGroupIndex*/, float /*timeSinceStartOfTheGameInSeconds*/,
                      const OrderedMap<std::string, int>& /*additionalScores*/, int /*position*/) {}
  static void MainView() {}
  static void TrackGameCountdownSeconds(int /*kills*/, float /*timeSinceStartOfTheGameInSeconds*/, int /*objectsEaten*/, float /*holeSize*/,
                                        int /*totalBots*/, float /*goalPercentage*/,
                                        const OrderedMap<std::string, int>& /*additionalScores*/) {}
  static void HalfTimeTriggered(float /*score*/, int /*kills*/, int /*level*/, const std::string& /*gameType*/, int /*halfTimeNumber*/) {}
  static void RVButtonDisplayed(const std::string& /*trackingId*/) {}

  static void TrackHomeWidgetShow(const std::string& /*widgetId*/) {}
  static void TrackHomeWidgetTap(const std::string& /*widgetId*/) {}
  static void TrackHomeWidgetTapBuy() {}
  static void TrackHomeWidgetClose() {}
  static void ResetHomeWidgetTracking() {}

  static inline PerformanceLocation CurrentPerformanceLocation = PerformanceLocation::Init;
  static inline std::string CurrentPerformanceLocationPrefix;
  static void TrackPerformanceLocation(PerformanceLocation location, std::string prefix = {}) {
    CurrentPerformanceLocation = location;
    CurrentPerformanceLocationPrefix = std::move(prefix);
  }
  static void StartTrackScenePerformance(const std::string& /*sceneName*/) {}
  static void StopTrackScenePerformance() {}
  static void StartTrackCustomPerformance(CustomPerformanceTrackingType, const std::string& /*sceneName*/,
                                          const std::string& /*scenarioName*/) {}
  static void StopTrackCustomPerformance(CustomPerformanceTrackingType) {}

  static void StageProgressionMatchStart() {}
  static void UpdateStageProgressionAnalyticsContext() {}
  static inline bool gameStartedAtHome = true;
  static void StartupFunnelStep() {}
};

}  // namespace game

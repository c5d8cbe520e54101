/*
 * Turns the remotely configured event texts into typed tables, so that the reports needn't touch
 * JSON. The three texts must be filled in before Initialize runs.
 */
#include "game/levels/LevelsAnalyticsConfig.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"

namespace game {

// An empty text gives a table without events, so nothing is sent for it. An error is logged and
// goes no further, so Initialize still reads the remaining texts.
static AdjustLevelAnalytics Read(const std::string& text) {
  AdjustLevelAnalytics analytics;
  try {
    if (!text.empty()) FromJson(ParseJson(text), analytics);
  } catch (const std::exception& error) {  // costs these events alone
    LogChannels::RemoteConfig.LogError(std::string("Attribution events can't be read: ") + error.what());
  }
  return analytics;
}

void LevelsAnalyticsConfig::Describe(Fields& f) {
  f(NAMED(AdjustGameCompleted))(NAMED(AdjustMatchGameCount))(NAMED(AdjustLevelsCompletedRecurring));
  f(NAMED(GoalPercentageReached))(NAMED(TrackGameSecondsData));
}

void LevelsAnalyticsConfig::Initialize() {
  gameCompleted = Read(AdjustGameCompleted);
  matchGameCount = Read(AdjustMatchGameCount);
  levelsCompletedRecurring = Read(AdjustLevelsCompletedRecurring);
}

void AdjustLevelAnalytics::Describe(Fields& f) { f(NAMED(eventName))(NAMED(analyticsData)); }

void AdjustLevelAnalytics::Data::Describe(Fields& f) { f(NAMED(number))(NAMED(androidToken))(NAMED(iOSToken)); }

}  // namespace game

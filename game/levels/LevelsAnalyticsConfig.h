#pragma once
#include <string>
#include <vector>

#include "game/system/RemoteConfig.h"

namespace game {

// Events that the attribution service wants at certain numbers of levels or matches.
struct AdjustLevelAnalytics {
  struct Data {
    int number = 0;
    std::string androidToken, iOSToken;
    std::string Token() const { return androidToken; }  // the one of this platform
    void Describe(Fields&);
  };
  std::string eventName;  // for the log: "Level_{0}_completed"
  std::vector<Data> analyticsData;
  void Describe(Fields&);
};

struct LevelsAnalyticsConfig : RemoteConfig {
  std::string AdjustGameCompleted, AdjustMatchGameCount, AdjustLevelsCompletedRecurring;  // as JSON texts
  std::vector<float> GoalPercentageReached{0.25f, 0.5f, 0.75f};
  int TrackGameSecondsData = 30;
  AdjustLevelAnalytics gameCompleted, matchGameCount, levelsCompletedRecurring;  // what the texts say

  void Initialize() override;
  void Describe(Fields&) override;
};

}  // namespace game

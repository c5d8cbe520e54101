#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

struct InGameUIConfig : RemoteConfig {
  bool showRankingLeaderboard = false;  // of all holes, during the match
  bool ShowRetryScreen = false;         // after a lost level
  void Describe(Fields& f) override { f(NAMED(showRankingLeaderboard))(NAMED(ShowRetryScreen)); }
};

}  // namespace game

#pragma once
#include "engine/base/Task.h"
#include "game/liveops/LiveOpsEventScheduler.h"

namespace game {

// Today's tournament, shown by its popup to who may join it.
struct LiveOpsEventOffer {
  static bool ShouldShow(LiveOpsEventFlowType flowOrigin);
  static LiveOpsEventDataPtr GetTodayEvent();  // that can be joined; may be none
  static Task<> ShowAndWaitForCloseAsync(Token);
};

}  // namespace game

#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Object.h"

namespace game {
using namespace engine;

// How developers bend an event's dates and rules, for this run only.
struct LiveEventDebugModule : Object {
  explicit LiveEventDebugModule(std::string id) : Id(std::move(id)) {}
  std::string Id;
  bool OverrideUnlockConditions = false, OverrideEventStartDate = false, SkipCooldown = false, RestartFSM = false;
  DateTime ForcedEventStartDate, ForcedEventCooldownDateTime;
  void Reset() {  // but for a restart that was asked for
    OverrideUnlockConditions = OverrideEventStartDate = SkipCooldown = false;
    ForcedEventStartDate = ForcedEventCooldownDateTime = DateTime();
  }
};

}  // namespace game

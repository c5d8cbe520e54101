/*
 * Four remotely configurable settings with their defaults; Describe hands each of them to Fields
 * so that it can be read.
 */
#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

struct RvForSpecialModeConfig : RemoteConfig {
  bool IsEnabled = true;
  int AppearLevelInterval = 6, FirstLevel = 6, DurationInMinutes = 30;
  void Describe(Fields& f) override { f(NAMED(IsEnabled))(NAMED(AppearLevelInterval))(NAMED(FirstLevel))(NAMED(DurationInMinutes)); }
};

}  // namespace game

#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

// Which of a level's own settings count.
struct LevelDifficultyToolsConfig : RemoteConfig {
  bool Active = true;  // off: none of them
  bool EnableBotCountOverride = true, EnableBotDifficultyOverride = true, EnableRandomRotationOverride = true;
  bool EnableXPTableOverride = true, EnableRandomSpawnOverride = true, EnableStartHoleSizeOverride = true;
  void Describe(Fields& f) override {
    f(NAMED(Active))(NAMED(EnableBotCountOverride))(NAMED(EnableBotDifficultyOverride))(NAMED(EnableRandomRotationOverride));
    f(NAMED(EnableXPTableOverride))(NAMED(EnableRandomSpawnOverride))(NAMED(EnableStartHoleSizeOverride));
  }
};

}  // namespace game

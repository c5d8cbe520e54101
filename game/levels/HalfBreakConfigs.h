#pragma once
#include <map>
#include <optional>
#include <string>

#include "game/system/RemoteConfig.h"

namespace game {

// Breaks within a match; levels count from 0.

struct HalfBreakConfig : RemoteConfig {  // how often, in matches that are no levels
  bool isEnabled = false;
  int gameDuration = 120, halfBreaksCount = 1;
  void Describe(Fields&) override;
};

struct HalfBreakSettingsConfig : RemoteConfig {  // how often in levels
  bool Active = true;
  std::string GameTimeHalfBreaks =
      R"({"60":0,"120":1,"180":2,"240":3,"300":4,"360":5,"420":6,"480":7,"540":8,"600":9})";  // by the match's seconds, at least
  int LevelRequirement = 0;                                                                   // up to this one there are none
  int GetNumberOfBreaks(int gameTime);
  void Describe(Fields&) override;

private:
  std::optional<std::map<int, int>> m_gameTimeHalfBreaks;
};

}  // namespace game

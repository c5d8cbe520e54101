#pragma once
#include <vector>

#include "game/core/GameMode.h"

namespace game {
enum class BoosterType;
enum class BotDifficulty;
enum class MapType;

// What a developer forces in the running game, for every room to read. It lasts until the program ends.
// The panel's classes inherit these, and let one choose.

struct ForcedMatch {
  // One request; the match takes it back when it has answered.
  static inline bool SHOULD_CHANGE_BOT_DIFFICULTY = false;
  static inline int CHANGE_DIFFICULTY_BOT_ID = 0;  // -1: all
  static inline bool CHANGE_ALL_BOTS_DIFFICULTY = false;
  static inline BotDifficulty CHANGE_BOT_DIFFICULTY_TO{};

  static inline bool SHOULD_SHOW_BOT_NUMBER_AND_DIFFICULTY = false;  // beside the names
  static inline bool SHOULD_REFRESH_BOT_NICKNAMES = false;           // a request

  static inline bool BOTS_OVERWRITE_ENABLED = false;  // of those that behave like Improved
  static inline float BOTS_OVERWRITE_AGGRESSIVENESS_FACTOR = 0.1f, BOTS_OVERWRITE_SMARTNESS_FACTOR = 1, BOTS_OVERWRITE_PVP_FACTOR = 0.5f;

  static inline GameMode FORCE_GAME_MODE = GameMode::Unknown;  // not forced
  static inline MapType FORCE_MAP{};                           // None: not forced
  static inline bool FORCE_HALF_TIME = false;                  // a request
};

struct ForcedConditions {  // what the game would else decide by itself
  enum class HomeForcedPopupType { None, SpecialMode, SpecialMap };
  enum class ForcedLevelDifficulty { None, Normal, Hard, SuperHard };
  static inline HomeForcedPopupType ForceHomePlayPopup{};
  static inline ForcedLevelDifficulty ForceLevelDifficulty{};
  static inline std::vector<int> ForcedTriggeredPopups;  // how often each test popup comes
};

struct ForcedTutorials {
  static inline bool ForceLevelDifficultyTutorial = false;
  static inline BoosterType ForceBoosterTutorial{};  // None: not forced
};

struct ForcedNumbers {
  static inline bool Eat100GoalDebugEnabled = false;  // the percent goal shows its numbers
};

}  // namespace game

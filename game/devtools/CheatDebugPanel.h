#pragma once

namespace game {
enum class BotDifficulty;
enum class GameMode;
enum class MapType;

// What a developer changes in the running game. It lasts until the program ends.
struct CheatDebugPanel {
  // One request; the match takes it back when it has answered.
  static inline bool SHOULD_CHANGE_BOT_DIFFICULTY = false;
  static inline int CHANGE_DIFFICULTY_BOT_ID = 0;  // -1: all
  static inline bool CHANGE_ALL_BOTS_DIFFICULTY = false;
  static inline BotDifficulty CHANGE_BOT_DIFFICULTY_TO{};

  static inline bool SHOULD_SHOW_BOT_NUMBER_AND_DIFFICULTY = false;  // beside the names
  static inline bool SHOULD_REFRESH_BOT_NICKNAMES = false;           // a request

  static inline bool BOTS_OVERWRITE_ENABLED = false;  // of those that behave like Improved
  static inline float BOTS_OVERWRITE_AGGRESSIVENESS_FACTOR = 0.1f, BOTS_OVERWRITE_SMARTNESS_FACTOR = 1, BOTS_OVERWRITE_PVP_FACTOR = 0.5f;

  static inline GameMode FORCE_GAME_MODE{4};   // Unknown: not forced
  static inline MapType FORCE_MAP{};           // None: not forced
  static inline bool FORCE_HALF_TIME = false;  // a request
};

}  // namespace game

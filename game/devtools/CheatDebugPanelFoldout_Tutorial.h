#pragma once

namespace game {
enum class BoosterType;

struct CheatDebugPanelFoldout_Tutorial {
  static inline bool ForceLevelDifficultyTutorial = false;
  static inline BoosterType ForceBoosterTutorial{};  // None: not forced
};

}  // namespace game

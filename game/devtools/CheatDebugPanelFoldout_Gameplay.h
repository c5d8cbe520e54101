#pragma once

namespace game {

struct CheatDebugPanelFoldout_Gameplay {
  static inline bool Eat100GoalDebugEnabled = false;  // the percent goal shows its numbers
};

}  // namespace game

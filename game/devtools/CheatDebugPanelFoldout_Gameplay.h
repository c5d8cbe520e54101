#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_Gameplay : public CheatDebugPanelFoldout {
public:
  static constexpr const char* EAT_100_GOAL_DEBUG_ENABLED_FLAG = "CheatDebugPanelFoldout_Gameplay.Eat100GoalDebugEnabledFlag";
  static inline bool Eat100GoalDebugEnabled = false;  // the percent goal shows its numbers
  CheatDebugPanelFoldout_Gameplay() : CheatDebugPanelFoldout("Gameplay", "Gameplay", "gameplay") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

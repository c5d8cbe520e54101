/*
 * Joins a foldout of the panel with ForcedNumbers in one object, so that its widgets and those
 * numbers belong together.
 */
#pragma once
#include "game/core/Forced.h"
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_Gameplay : public CheatDebugPanelFoldout, public ForcedNumbers {
public:
  // Public, so that code outside can use the same name.
  static constexpr const char* EAT_100_GOAL_DEBUG_ENABLED_FLAG = "CheatDebugPanelFoldout_Gameplay.Eat100GoalDebugEnabledFlag";
  CheatDebugPanelFoldout_Gameplay() : CheatDebugPanelFoldout("Gameplay", "Gameplay", "gameplay") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

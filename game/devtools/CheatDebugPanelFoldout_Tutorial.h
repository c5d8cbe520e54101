#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {
enum class BoosterType;

class CheatDebugPanelFoldout_Tutorial : public CheatDebugPanelFoldout {
public:
  static inline bool ForceLevelDifficultyTutorial = false;
  static inline BoosterType ForceBoosterTutorial{};  // None: not forced
  CheatDebugPanelFoldout_Tutorial() : CheatDebugPanelFoldout("Tutorial", "Tutorial / FTUE", "tutorial") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

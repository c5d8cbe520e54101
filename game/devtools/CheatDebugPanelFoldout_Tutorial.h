/*
 * Joins a foldout of the panel with ForcedTutorials in one object, whose widgets are added in
 * OnSetup.
 */
#pragma once
#include "game/core/Forced.h"
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_Tutorial : public CheatDebugPanelFoldout, public ForcedTutorials {
public:
  CheatDebugPanelFoldout_Tutorial() : CheatDebugPanelFoldout("Tutorial", "Tutorial / FTUE", "tutorial") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

/*
 * Joins two bases in one object: the foldout that the panel lists and sets up, and
 * ForcedConditions, with the widgets added in OnSetup.
 */
#pragma once
#include "game/core/Forced.h"
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_ForcedConditions : public CheatDebugPanelFoldout, public ForcedConditions {
public:
  CheatDebugPanelFoldout_ForcedConditions() : CheatDebugPanelFoldout("ForcedConditions", "Forced Conditions", "forced_conditions") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

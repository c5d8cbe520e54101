#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

// Leads to any level, and back to the first start.
class CheatDebugPanelFoldout_Progress : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Progress() : CheatDebugPanelFoldout("Progress", "Progress", "progress") {}
  static void ForceCurrentLevel(int level);  // from 0

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_Offers : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Offers() : CheatDebugPanelFoldout("Offers", "Offers", "offers") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

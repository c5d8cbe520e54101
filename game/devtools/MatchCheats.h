/*
 * Declares two foldouts of the cheat panel. They differ in the three strings they hand to the base
 * class and in the widgets that OnSetup adds to the screen.
 */
#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_BoostersAndPowerups : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_BoostersAndPowerups() : CheatDebugPanelFoldout("BoostersAndPowerups", "Boosters and Powerups", "boosters") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_Bots : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Bots() : CheatDebugPanelFoldout("Bots", "Bots", "bots") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

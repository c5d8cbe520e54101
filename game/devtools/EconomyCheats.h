/*
 * Declares two foldouts that hand their three strings to the CheatDebugPanelFoldout base and put
 * their content in OnSetup, which is private here and so reached through the base.
 */
#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_Currencies : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Currencies() : CheatDebugPanelFoldout("Currencies", "Currencies", "currencies") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_DailyRewards : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_DailyRewards() : CheatDebugPanelFoldout("DailyRewards", "Daily Rewards", "daily_rewards") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

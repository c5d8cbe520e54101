/*
 * Declares seven sections of the debug panel, each a class derived from CheatDebugPanelFoldout. A
 * constructor does no more than hand three strings to the base class, so it needs no services or
 * game data. The widgets are added later, in OnSetup, which receives the screen to fill. The
 * overrides are private, so outside callers reach them through the base class's virtual call.
 */
#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

// A forward declaration is enough, because AddPerk merely names the type inside a Ref in its
// signature.
class Perk;

class CheatDebugPanelFoldout_Perks : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Perks() : CheatDebugPanelFoldout("Perks", "Perks", "perks") {}

private:
  void OnSetup(debugger::Screen&) override;
  void AddPerk(debugger::Screen&, Ref<Perk>);
};

class CheatDebugPanelFoldout_WinStreakBonus : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_WinStreakBonus() : CheatDebugPanelFoldout("WinStreakBonus", "Win Streak Bonus", "win_streak_bonus") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_LootLair : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_LootLair() : CheatDebugPanelFoldout("LootLair", "Loot Lair", "loot_lair") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_Revenge : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Revenge() : CheatDebugPanelFoldout("Revenge", "Revenge", "revenge") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_StarResults : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_StarResults() : CheatDebugPanelFoldout("StarResults", "Star Results", "star_results") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_PlayerAttack : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_PlayerAttack() : CheatDebugPanelFoldout("PlayerAttack", "Player Attack", "player_attack") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_Map4X : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Map4X() : CheatDebugPanelFoldout("Map4X", "Map4X", "4x") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

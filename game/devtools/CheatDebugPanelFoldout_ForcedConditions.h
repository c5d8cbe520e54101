#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

// What the game would else decide by itself. The choices last until the program ends.
class CheatDebugPanelFoldout_ForcedConditions : public CheatDebugPanelFoldout {
public:
  enum class HomeForcedPopupType { None, SpecialMode, SpecialMap };
  enum class ForcedLevelDifficulty { None, Normal, Hard, SuperHard };
  static inline HomeForcedPopupType ForceHomePlayPopup{};
  static inline ForcedLevelDifficulty ForceLevelDifficulty{};
  static inline std::vector<int> ForcedTriggeredPopups;  // how often each test popup comes
  CheatDebugPanelFoldout_ForcedConditions() : CheatDebugPanelFoldout("ForcedConditions", "Forced Conditions", "forced_conditions") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game

#pragma once
#include <vector>

namespace game {

struct CheatDebugPanelFoldout_ForcedConditions {
  enum class HomeForcedPopupType { None, SpecialMode, SpecialMap };
  enum class ForcedLevelDifficulty { None, Normal, Hard, SuperHard };
  static inline HomeForcedPopupType ForceHomePlayPopup{};
  static inline ForcedLevelDifficulty ForceLevelDifficulty{};
  static inline std::vector<int> ForcedTriggeredPopups;  // how often each test popup comes
};

}  // namespace game

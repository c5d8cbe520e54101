#pragma once

namespace game {

// Whether a part of the game is on, asked at the moment of use.
struct Feature {
  bool (*isEnabled)();
  bool IsEnabled() const { return isEnabled(); }
  operator bool() const;  // false also when it can't be told
};

struct FeatureConfiguration {
  Feature Achievements, RVForSpecialMode, Store, ImprovedSenseOfMultiplayer, EmphasizeKills, UnlockAllSkins;
};

struct FeatureManager {
  static const FeatureConfiguration Config;
  static bool AreKillsEmphasized();  // once the player has won enough matches
};

}  // namespace game

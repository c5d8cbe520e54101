#pragma once
#include <string>
#include <vector>

#include "game/system/RemoteConfig.h"

namespace game {

// Remote configuration of how holes grow and move. The fields' names are its keys.

struct HoleGrowthConfig : RemoteConfig {
  bool Active = true;
  std::vector<int> FTUE;  // experience from each level to the next, for the first levels that one plays
  std::vector<int> Normal = DefaultTable(), Hard = DefaultTable(), VeryHard = DefaultTable();
  std::vector<int> ObjectSizeToPoints, BotSizeToPoints;  // empty: the built-in rule

  std::vector<int> GetXPTableForLevel(int difficulty, bool isFirstTimeLevel) const {
    return isFirstTimeLevel ? FTUE : difficulty == 2 ? VeryHard : difficulty == 1 ? Hard : Normal;
  }
  static std::vector<int> DefaultTable() {
    return {0, 10, 20, 40, 50, 55, 60, 65, 70, 75, 80, 85, 90, 100, 110, 120, 150, 200, 220, 240, -1, -1};
  }
  void Describe(Fields&) override;
};

struct GamePlayConfig : RemoteConfig {
  float defaultMaterialDynamicFriction = 0.6f, defaultMaterialStaticFriction = 0.6f;
  bool HoleSpeedActive = true;
  float HoleSpeedMin = 0.4875f, HoleSpeedMax = 3.125f;  // at the lowest and the highest level
  bool HoleSizeActive = false;
  float HoleSizeMin = 2, HoleSizeMax = 40;
  bool highlightObjects = false;
  float highlightObjectsAreaMin = 2, highlightObjectsAreaMax = 8;
  int highlightMaxLevelDiff = 9;
  float highlightMaxThickness = 5, highlightMinThickness = 3;
  bool MapsWithStacks = false, OutOfBoundsMechanic = true, ApplySlowTimeWhenFrameRateDropsFix = false;
  void Describe(Fields&) override;
};

struct PhysicsInterpolationConfig : RemoteConfig {
  bool Enabled = false;  // falling objects are drawn between the steps
  void Describe(Fields&) override;
};

struct FallingObjectPointOverrideConfig : RemoteConfig {
  bool Enabled = false;
  int CityWallValue = 0;
  void Describe(Fields&) override;
};

struct VFXConfig : RemoteConfig {
  std::string HoleVFXListName = "TessalyV234_NoEat_NoWin";
  void Describe(Fields&) override;
};

}  // namespace game

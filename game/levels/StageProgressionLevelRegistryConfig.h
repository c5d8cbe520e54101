#pragma once
#include "engine/base/Json.h"
#include "game/system/RemoteConfig.h"

namespace game {

class LevelConfig;
class LevelsRegistry;

// Which levels there are: lists described here, or named ones from content.
struct StageProgressionLevelRegistryConfig : RemoteConfig {
  std::string LevelRegistryConfig = R"({
    "ftue": {"registryName": "", "stages": []},
    "mainList": {"registryName": "MainList_Default", "stages": []},
    "endGame": {"registryName": "EndGame_Default", "stages": []}
  })";
  // Only without that text:
  std::string FTUE_LevelRegistryName, MainList_LevelRegistryName, GameLoop_LevelRegistryName;
  std::string BattleRoyale_LevelRegistryName = "BattleRoyale_Default", SpeedRun_LevelRegistryName = "SpeedRun_Default";
  bool SkinRewardsEnabled = false;       // levels may give holes to wear
  bool EnableInstantPlayOnStart = true;  // the program may begin with a match
  int DurationOffset = 0;                // seconds more for each level

  void Initialize() override;
  // A described list is made anew by each call. None: there is no such list.
  Ref<LevelsRegistry> Ftue_Registry() const, MainList_Registry() const, EndGame_Registry() const;
  Ref<LevelsRegistry> BattleRoyale_Registry() const, SpeedRun_Registry() const;

  int DurationOf(const LevelConfig&) const;  // in seconds, at least one
  bool DisableInstantPlayOnStart = false;    // until the first match
  void Describe(Fields&) override;

private:
  struct Lists {
    Json ftue, mainList, endGame, battleRoyale, speedRun;
    void Describe(Fields&);
  } m_lists;
};

}  // namespace game

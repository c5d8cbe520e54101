#pragma once
#include "game/economy/BoosterType.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct BoosterReward {
  game::BoosterType BoosterType = game::BoosterType::None;
  int Amount = 0;
  float ValueOverride = 0;
};

struct WinStreakBonusConfig : RemoteConfig {
  bool IsActive = false;
  int UnlockAtLevel = 0;  // counted from 1
  int InitialStep = 1;    // the streak that the win before it gives
  void Describe(Fields&) override;
};

struct WinStreakBonusStepConfig : RemoteConfig {  // one of several: what a streak of its index or more brings
  std::string RewardsJson;
  std::vector<BoosterReward> BoosterRewards;
  void Initialize() override { ParseRewardsJson(); }
  void ParseRewardsJson();
  void Describe(Fields&) override;
};

}  // namespace game

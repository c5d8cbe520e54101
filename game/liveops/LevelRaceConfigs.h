#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "game/system/RemoteConfig.h"

namespace game {

inline Duration Hours(int hours) { return Duration::FromSeconds(hours * 3600.); }

struct LevelRaceConfig : RemoteConfig {
  bool IsActive = false;
  std::vector<std::string> AvailableOnDays{"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};
  bool ShowLockedWidget = true;
  int UnlockAtLevel = 5;              // the level's number, from 1
  int StartHour = 7, EventTime = 24;  // hours, UTC
  std::vector<std::string> StagePacks{"S", "S", "M", "M", "L"};
  bool LoopStages = true;
  int BotCatchUpNotificationDelayMin = 3600, BotCatchUpNotificationDelayMax = 7200;  // seconds
  bool IsCurrentlyAvailable(DateTime utcNow) const;
  void Initialize() override;
  void Describe(Fields&) override;
};

struct LevelRaceBotConfig : RemoteConfig {  // a list: one kind of rival each
  std::string BotId;
  int MaxTimeToFinishRace = 0, MinTimeToFinishRace = 0;
  int MaxProgressWhenWinningLevel = 0, MinProgressWhenWinningLevel = 0;  // percent of its race, when the player wins a level
  int MaxProgressWhenFailingLevel = 0, MinProgressWhenFailingLevel = 0;
  void Describe(Fields&) override;
};

struct LevelRacePackConfig : RemoteConfig {  // a list: one kind of stage each
  std::string Id;
  int Levels = 0;                    // to win
  std::vector<std::string> Rewards;  // by rank, "{Coins:100}{Gems:5}"
  int BestBotIndex = 0, DefaultBotIndex = 0, MaxBestBotsCount = 0;
  void Describe(Fields&) override;
};

}  // namespace game

#pragma once
#include <vector>

#include "game/system/RemoteConfig.h"

namespace game {

struct EarlyGameImprovementsConfig : RemoteConfig {  // of the very first level
  bool FirstLevelShowFirstHalfTimeUI = true;         // off: it has one break less
  bool FirstLevelAdditionalFallingObjects = false, FirstLevelAlternativeSpawnPoints = false;
  void Describe(Fields&) override;
};

// Rivals by how the last matches went: each row is read at the index that the matches' ends move.
struct AdaptiveDifficultyConfig : RemoteConfig {
  bool AdaptiveBotCount = false, AdaptiveBotSize = false, AdaptiveBotAggressivity = false;
  int FirstTimeAppearance = 0;  // matches won before
  std::vector<int> BotsCount{6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18};
  std::vector<int> BiggerBots{0, 0, 1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4};
  std::vector<int> EasyBots{4, 4, 4, 4, 4, 4, 4, 4, 4, 4, 2, 2, 2}, MediumBots{2, 2, 2, 2, 2, 2, 2, 2, 2, 3, 5, 6, 6};
  std::vector<int> HardBots{0, 1, 2, 3, 3, 3, 3, 4, 4, 4, 5, 6, 6}, ExtremeBots{0, 0, 0, 0, 1, 2, 3, 3, 4, 4, 4, 4, 5};
  int RegressionTreshold = 0, IncreaseTreshold = 0;  // ranks

  int DifficultyIndex() const;
  void SetDifficultyIndex(int) const;     // stored
  void OnMatchEnded(int rank) const;      // from 0
  int At(const std::vector<int>&) const;  // 0 in an empty row
  int CurrentBotCount() const { return At(BotsCount); }
  int CurrentBotWithBiggerSize() const { return At(BiggerBots); }
  int EasyBotsCount() const { return At(EasyBots); }
  int MediumBotsCount() const { return At(MediumBots); }
  int HardBotsCount() const { return At(HardBots); }
  int ExtremeBotsCount() const { return At(ExtremeBots); }
  void Describe(Fields&) override;
};

struct InGameHoleProgressionConfig : RemoteConfig {  // replaces the table of the match
  bool overrideHoleXPProgression = false;
  std::vector<int> holeXPProgression{0, 10, 17, 24, 31, 38, 45, 52, 59, 66, 73, 80, 87, 94, 101, 108, 115, 122, 129, 136, -1, -1};
  void Describe(Fields&) override;
};

struct OptimizationHelper {
  static bool IsAdaptiveBotCountEnabled(), IsAdaptiveBotSizeEnabled(), IsAdaptiveAggressivityEnabled();
};

}  // namespace game

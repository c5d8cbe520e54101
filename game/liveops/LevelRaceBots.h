#pragma once
#include "game/liveops/LevelRaceData.h"

namespace game {

class PlayerProfilesProviderService;
struct LevelRaceBotConfig;
struct LevelRacePackConfig;

// The rivals. They never play: whenever the player ends a level, each of them moves on a little, by chance.
class LevelRaceBotsManager : public Object {
public:
  static constexpr int MAX_NUM_BOTS = 4;
  LevelRaceBotsManager(Ptr<LevelRaceDataController>, Ptr<PlayerProfilesProviderService>);
  void StartRace(const Ptr<LevelRacePackConfig>& pack);  // without a pack nobody runs along
  void UpdateBotProgress(bool playerWonLevel);
  void MarkBotsProgressAsSeen();
  void UpdateBotRank(int index, int rank);
  Ptr<LevelRaceBotConfig> GetBotConfig(const std::string& botId) const;  // none: there is no such kind

private:
  void AddBots(std::vector<LevelRaceBotProgress>&, int count, int kind, const LevelRacePackConfig&) const;
  Ptr<LevelRaceDataController> m_data;  // keeps them
  std::vector<Ptr<LevelRaceBotConfig>> m_kinds;
  Ptr<PlayerProfilesProviderService> m_profiles;
};

struct LevelRaceRankedPlayer {
  int FinalRank = -1, CurrentProgress = 0;
  int IndexInResults = 0;  // 0: the player, then the rivals
  int CalculatedRank = -1;
  bool IsThisPlayer = false;
};

struct LevelRaceRankComparer {  // who is ahead
  bool operator()(const LevelRaceRankedPlayer& a, const LevelRaceRankedPlayer& b) const;
  static bool CompareCurrentProgress(const LevelRaceRankedPlayer& a, const LevelRaceRankedPlayer& b);
};

// Places, from 0. Final ones are handed out in the order in which the line is crossed.
class LevelRaceRankProgressCalculator : public Object {
public:
  LevelRaceRankProgressCalculator(Ptr<LevelRaceDataController> data, Ptr<LevelRaceBotsManager> bots)
      : m_data(std::move(data)), m_bots(std::move(bots)) {}
  std::vector<int> GetOngoingRanks() const;  // the player's, then the rivals'
  void ValidatePersistedRanks();
  int GetNextAvailableRank() const;

private:
  Ptr<LevelRaceDataController> m_data;
  Ptr<LevelRaceBotsManager> m_bots;
};

}  // namespace game

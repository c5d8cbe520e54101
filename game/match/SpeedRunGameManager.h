#pragma once
#include "game/match/TimedGameManager.h"

namespace game {

// Alone against the clock: how much of the map can one eat?
class SpeedRunGameManager : public TimedGameManager {
public:
  static constexpr float STAR_REWARD_THRESHOLD_TABLE[] = {0.99f, 0.95f, 0.9f, 0.8f, 0.7f, 0.5f, 0.2f, 0};  // the share for each rank
  static int RankOf(float share);

  const std::vector<int>& EndGameResourceRewardTable() const override { return Rewards().m_SpeedRunGameEndRewards; }
  int GetResourceRewardByRank(int rank) const override;  // all that is given for the ranks behind it
  float GoalPercentage() const override;                 // the share that was eaten, without who walks or drives; rounded down to 0.01 %
  void ProcessCapture(FallingObjectBehaviour&, int holeId) override;
  void DEBUG_Win() override;  // the whole map is eaten
  void OnCreated() override;

protected:
  void GameInit() override;
  void OnMapSceneLoaded() override;
  void GameStart() override;
  void End(EndGameResult) override;
  void OnFallingObjectRegistered(FallingObjectBehaviour&) override {}  // nobody looks for prey
  void OnHoleLevelUp(int level) override { ConfigureCameraForLevel(level, false); }
  bool IsSilent(int secondsLeft) const override { return secondsLeft == 60; }

private:
  void Add(int points);  // of the map
  void ShowProgress() const;
  float KeepResult();  // pays for the share, which may be the player's best
  int m_eatenPoints = 0;
};

}  // namespace game

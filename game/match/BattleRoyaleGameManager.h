/*
 * Declares the match of the last hole standing on top of the common match flow. The overrides hook
 * into loading, start, captures, kills and the end, while the private methods keep the number of
 * living holes and the outcome that the result screen shows.
 */
#pragma once
#include "game/match/BaseGameManager.h"

namespace game {

// The killer is noted when the player is swallowed, result and rank when the match is decided or,
// failing that, when it ends.
struct BattleRoyaleGameOverData {
  Ref<Hole> Killer;  // of the player; none: he has won
  EndGameResult GameResult = EndGameResult::Success;
  int Rank = 0;  // from 0
};

// The last hole wins. Whoever is swallowed is out, and there is no clock.
class BattleRoyaleGameManager : public BaseGameManager {
public:
  static constexpr float GAME_KILL_COOLDOWN = 5;
  static Ref<BattleRoyaleGameManager> InstanceMode();
  const BattleRoyaleGameOverData& GameOverData() const { return m_battleRoyaleGameOverData; }
  int HoleCount() const { return m_holeCount; }  // when the match began

  const std::vector<int>& EndGameResourceRewardTable() const override { return Rewards().m_BattleRoyaleGameEndRewards; }
  void ProcessCapture(FallingObjectBehaviour&, int holeId) override;
  void ProcessKill(int killerHoleId, int victimHoleId) override;
  void OnCreated() override;

protected:
  void GameInit() override;
  void OnMapSceneLoaded() override;
  void GameStart() override;
  void End(EndGameResult) override;
  void OnFallingObjectRegistered(FallingObjectBehaviour&) override;
  void OnHoleLevelUp(int level) override { ConfigureCameraForLevel(level, false); }
  bool IsBetter(const Hole&, const Hole&) const override;

private:
  void InitializeBots(const std::vector<Ref<Transform>>& places);
  void ShowHoleCount() const;
  void CelebrateKill(int points);
  void CheckGameOver();
  void Decide(EndGameResult, int rank);
  Routine RankHoles();
  BattleRoyaleGameOverData m_battleRoyaleGameOverData;
  double _lastKillTime = 0;
  // The hole count is set once, when the bots are made, and includes the player; it doesn't shrink
  // with the list of living holes.
  int _killStreakCount = 0, m_holeCount = 1;
};

}  // namespace game

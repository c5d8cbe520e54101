#pragma once
#include <deque>
#include <map>

#include "game/match/EventChests.h"
#include "game/match/TimedGameManager.h"

namespace game {

class GameModeParameters;
class StageCameraSettings;

enum class BotDifficulty { Event, Extreme, Hard, Medium, Easy, Improved };

// The match against the clock: the player's hole and its rivals on one map.
class GameManager : public TimedGameManager {
public:
  static Ref<GameManager> InstanceMode();

  void InitializeAI(Hole&);
  void InitializeAI(Hole&, BotDifficulty);
  static BotDifficulty ChooseDifficulty(int rank, int rankCount, float chance);
  static std::vector<int> CalculateHalfBreaks(int timeLeft, int halfBreaksCount);  // the seconds left at each, descending
  bool IsOnboardingScene() const;

  Ref<game::CameraSettings> CameraSettings() const override;  // by stage and by the hole's mode
  const std::vector<int>& EndGameResourceRewardTable() const override { return Rewards().m_GameEndRewards; }
  float GoalPercentage() const override;
  void ProcessCapture(FallingObjectBehaviour&, int holeId) override;
  void ProcessKill(int killerHoleId, int victimHoleId) override;
  void ConfigureCameraForLevel(int holeLevel, bool instant) override;
  bool IsHalfTimeEnabled() const override;
  void DEBUG_SetTimeLeft(int seconds) override;
  void OnCreated() override;
  void Describe(Fields&) override;

protected:
  void GameInit() override;
  void OnMapSceneLoaded() override;
  void RotateMap(float degree, bool fixedRotation) override;
  void OnLoadingComplete() override;
  void GameStart() override;
  void End(EndGameResult) override;
  void OnFallingObjectRegistered(FallingObjectBehaviour&) override;
  void OnHoleLevelUp(int level) override;
  std::vector<int> HalfTimes() const override;
  void Tick() override;
  Routine RunOutOfTime() override;
  void OnTimeIsUp() override;

private:
  PlayerSpawnData DeterminePlayerHoleSpawnData() const;
  std::vector<Ref<Transform>> GetRandomBotSpawnPoints(int playerGroupIndex) const;
  Ref<GameModeParameters> Mode() const;
  int BotCount() const, BiggerBotCount() const;
  void InitializeBots(const PlayerSpawnData&);
  void PlaceInSight(Hole& rival) const;
  int GainFor(const Hole&, int points);  // what a bite or a kill of that worth brings it, points and experience alike
  void OnPlayerEaten(Hole& killer);
  Task<> RewardNextKill();  // once it has been celebrated
  void GiveNextKillReward();
  void MoveAway(Hole& killer) const;  // from where the player may come back
  void OnDeathAnswered(bool revive, const Ref<Hole>& killer);

  Task<> BeginAsync();  // the clock runs once the gift of a win streak has been opened
  Task<> HandleWinStreakPowerUpsAsync();
  bool CanShowExtraTime() const;
  Routine OfferExtraTime();
  Routine RankHoles();

  struct KillReward {
    Ref<Hole> killer;
    int points = 0, stolenXp = 0;
    bool capOneLevelUp = true;
  };
  std::deque<KillReward> m_killRewards;  // not given yet
  std::map<int, float> m_owedGains;      // less than one each, by hole id
  ChestRace m_chestRace;                 // in event matches
  Ref<GameModeParameters> gameMode;
  Ref<StageCameraSettings> m_defaultStageCameraSettings;
};

}  // namespace game

#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/player/PlayerProfile.h"
#include "game/system/ITimeService.h"

namespace game {

struct LevelRaceConfig;

struct LevelRaceBotProgress {  // a rival in the running stage
  std::string BotId;           // his kind
  game::PlayerProfile PlayerProfile;
  int TimeToFinishRace = 0, CurrentTimeProgress = 0;  // in units of his own
  int CurrentLevel = 0, PreviousLevel = 0;            // levels won: now, and when the player last looked
  int RaceLength = 0;
  int Rank = -1;  // from 0; -1: still on his way
  void Describe(Fields&);
};

struct LevelRacePersistentData {
  std::string StageStartedDate, EndDate;  // UTC
  int LastSeenProgress = 0, CurrentProgress = 0, CurrentTarget = 0, StageIndex = 0;
  int Rank = 0;  // from 0; -1: the player is still on his way
  bool HasStarted = false, HasClaimed = true;
  std::vector<LevelRaceBotProgress> BotsProgress;
  std::vector<std::string> Rewards;  // by rank, as the stage began; none: an older version began it
  bool HasFinishedStage() const { return CurrentProgress >= CurrentTarget; }
  std::optional<DateTime> GetEndDate() const;  // none: it can't be read, and counts as passed
  void SetEndDate(DateTime);
  bool DidPassEventTime(DateTime utcNow) const;
  bool operator==(const LevelRacePersistentData&) const;  // of the player's part
  void Describe(Fields&);
};

// The only one that writes the race's record. Each call stores it.
class LevelRaceDataController : public Object {
public:
  explicit LevelRaceDataController(Ptr<ITimeService> timeService) : m_timeService(std::move(timeService)) {}
  int CurrentProgress() const;  // within the target
  int CurrentTarget() const { return Data().CurrentTarget; }
  int StageIndex() const { return Data().StageIndex; }
  int PlayerRank() const { return Data().Rank; }
  int LastSeenProgress() const { return Data().LastSeenProgress; }
  bool HasStarted() const { return Data().HasStarted; }
  bool HasClaimed() const { return Data().HasClaimed; }
  bool HasFinishedStage() const { return Data().HasFinishedStage(); }
  float CurrentProgressNormalized() const, LastSeenProgressNormalized() const;
  bool DidPassEventTime() const, HasExpiredButNotClaimed() const, ThreeOpponentsAlreadyFinished() const;
  const std::vector<LevelRaceBotProgress>& BotsProgress() const { return Data().BotsProgress; }
  const std::vector<std::string>& Rewards() const { return Data().Rewards; }
  std::optional<DateTime> CurrentEndDate() const { return Data().GetEndDate(); }
  DateTime GetEndDate() const;  // of the window that is open now

  void SetupFirstStage();
  void SetStage(int index);
  void StartStage(int target, std::vector<std::string> rewards);
  void NextStage();
  void ProgressionScreenOpened();
  void LevelCompleted();
  void UpdateBotsProgress(std::vector<LevelRaceBotProgress> bots);
  void SetRank(int rank);
  void ClaimedStage();

  void SetCurrentProgress(int progress), ForceBotProgress(int index, int level);  // these are for developers
  void SetEndDate(DateTime), ResetEndDate();
  void Reset(), ClearAll();

private:
  static LevelRacePersistentData& Data();
  static Ptr<LevelRaceConfig> Config();
  static void Save();
  Ptr<ITimeService> m_timeService;
};

}  // namespace game

#pragma once
#include <memory>

#include "engine/base/DateTime.h"
#include "game/core/GameMode.h"
#include "game/core/ResourceType.h"
#include "game/core/Singleton.h"
#include "game/levels/MapParameters.h"

namespace game {

class LevelConfig;
class StageData;
struct IReward;
enum class HintType;

// Of one match: all that its end counts and pays.
struct GameStats {
  int LevelIndex = -1;
  game::GameMode GameMode = GameMode::Unknown;
  EndGameResult Result = EndGameResult::Undefined;
  Duration ElapsedTime{}, BonusInitialTime{};  // until the goals were done; seconds that power-ups added
  MapParameters::Biome MapBiome = MapParameters::Biome::None;
  int Coins = 0, Gems = 0;  // found, and not paid yet
  int Points = 0, Rank = 1;
  double Mass = 0;                                    // of what the player has eaten
  std::vector<LiveOpsTournamentsResourceData> Items;  // of hunts
  OrderedMap<std::string, int> AdditionalScores;      // for the report: all that was found
  bool IsLevelCompleted() const { return LevelIndex >= 0 && Result == EndGameResult::Success; }
  bool AreFindsKept() const {  // a match without goals is finished when its time is up
    return Result == EndGameResult::Success || (Result == EndGameResult::Timeout && LevelIndex < 0);
  }
  std::string ToString() const;
  void Describe(Fields&);  // what is kept of a won level; older versions kept less
};

struct SpecialMapMetadata {
  std::string MapName;
  bool IsSpecialMapActive = false;
};

// What the current level asks of the match, and what came of the last one. It lives for the whole run.
class StageProgression : public SingletonMBNotDestroyable<StageProgression> {
public:
  static bool& SkipNextStage();  // the next match is no level
  static bool Enabled();         // the match is a level
  static constexpr const char* KeptWinKey = "won_level";
  bool AllMissionsCompleted = false;
  std::shared_ptr<GameStats> LastGameStats = std::make_shared<GameStats>();  // of the running match, or the last one
  SpecialMapMetadata SpecialMapInfo;

  Ref<LevelConfig> CurrentLevel() const;
  std::string CurrentStageName() const;
  int GetStartHoleSize() const;  // 0: as always
  bool RotateMap() const;        // to a random side
  float MapRotation() const;     // degrees; negative: none
  bool EnableBotsOverride() const, SetBotCountToDefault() const, SetBiggerBotCountToDefault() const;
  int GetBotCount() const, GetBiggerBotCount() const;
  static int BotLevelCap();  // 0: none
  static bool IsHoleLevelUpForbidden(int level);
  bool EnableSpawnOverride() const, EnableXPTableOverride() const;
  int GameDuration() const;  // seconds
  int NumberOfBreaks() const;
  Ref<game::MapParameters> MapParameters() const;
  bool ShowJoystickTutorial() const;
  bool IsFinishingStage() const { return m_finishingStage; }  // it is won, and about to end
  static bool HasKeptWin();                                   // all goals are done, and that isn't booked yet
  bool AllMissionsAndEndOfLevelMechanicCompleted() const;
  std::vector<ResourceData> GetResourcesForCurrentStage() const;  // money among its rewards
  static std::vector<Ptr<IReward>> PendingRewards();              // of won levels: to be shown at home
  static bool IsHintCompleted(HintType);                          // the player has understood it
  static void SetHintCompleted(HintType, bool);

protected:
  Ref<StageData> CurrentStage() const;  // none: no level, or one without
  bool m_finishingStage = false;

private:
  bool IsDifficultyToolOn() const;
};

Ref<LevelConfig> PlayedLevel();  // none: the match is no level

}  // namespace game

#pragma once
#include <cstdint>

#include "engine/base/Json.h"
#include "game/levels/StageData.h"

namespace game {

struct ILevelGoalData;
struct IReward;
class LevelGoalData;
class LevelsRegistry;
class MapParameters;

enum class LevelDifficulty { Normal, Hard, SuperHard, Special };

// One level: its stage, its goals, and what it does otherwise than its stage.
class LevelConfig : public Asset {
public:
  Ref<LevelsRegistry> registry;    // the list that it stands in
  Ref<game::StageData> stageData;  // none: it can't be played
  std::vector<Ptr<LevelGoalData>> goals;
  int duration = -1;  // seconds; below 1: as the stage
  bool overrideDifficulty = false;
  game::LevelDifficulty difficulty = game::LevelDifficulty::Normal;
  bool m_overrideEndOfLevelType = false;
  game::EndOfLevelType m_endOfLevelType{};
  bool m_overrideRestrictedFallingObjects = false, m_restrictedFallingObjects = false;
  bool m_overrideEatEverythingTolerance = false;
  float m_eatEverythingTolerance = 0;  // percent of the map that need not be eaten
  bool m_overrideEnableRandomRotation = false, m_enableRandomRotation = true;
  bool m_overrideMapRotation = false;
  float m_mapRotation = -1;         // degrees; negative: not fixed
  bool overrideEnableBots = false;  // for all that follows, down to the counts
  bool enableBots = true, m_spawnBotsInADifferentGroup = false, m_botsRespawnForbidden = false;
  float m_botXPGivenModifier = 1;
  int m_botLevelCap = 0;  // 0: none
  int botCount = 5, biggerBotCount = 0;
  bool m_overrideEnableRandomSpawn = false, m_enableRandomSpawn = true;
  int spawnIndex = -1;       // below 1: as the stage
  int spawnGroupIndex = -1;  // negative: as the stage
  bool m_instantPlay = false, m_isAttackLevel = false;
  int m_vehiclesCap = 30;  // that drive at once; -1: no cap
  bool m_playerStealsBotXpOnKill = false;
  std::vector<Ptr<IReward>> m_additionalRewards;

  // What holds for the level, its own or the stage's.
  Ref<game::StageData> StageData() const { return stageData; }
  Ref<game::MapParameters> MapParameters() const;
  game::LevelDifficulty LevelDifficulty() const;
  int GetDifficulty() const { return overrideDifficulty ? int(difficulty) : -1; }
  game::EndOfLevelType EndOfLevelType() const;
  int Duration() const, SpawnIndex() const, SpawnGroupIndex() const;
  bool RestrictedFallingObjects() const, EnableRandomRotation() const, EnableRandomSpawn() const;
  float EatEverythingTolerance() const, MapRotation() const;
  bool EnableBots() const, SpawnBotsInADifferentGroup() const, BotsRespawnForbidden() const;
  int BotCount() const, BiggerBotCount() const, BotLevelCap() const;
  float BotXPGivenModifier() const;
  bool SetBotCountToDefault() const, SetBiggerBotCountToDefault() const;
  std::vector<Ref<ILevelGoalData>> GetGoals() const;
  std::vector<Ptr<IReward>> Rewards() const;  // the stage's, then its own
  bool IsBonusLevel() const;
  bool InstantPlay() const { return m_instantPlay; }
  bool IsAttackLevel() const { return m_isAttackLevel; }
  int VehiclesCap() const { return m_vehiclesCap; }
  bool PlayerStealsBotXpOnKill() const { return m_playerStealsBotXpOnKill; }
  std::string ToString() const;  // for reports: "MainList_Default-Level-3-City-City"
};

// Levels in the order in which they are played.
class LevelsRegistry : public Asset {
public:
  std::vector<Ref<LevelConfig>> items;
  int Count() const { return int(items.size()); }
  bool HasLevelWithScene(const std::string& scene) const { return !GetLevelsWithScene(scene).empty(); }
  std::vector<Ref<LevelConfig>> GetLevelsWithScene(const std::string& scene) const;
  static bool IsLevelValidToFetch(const Ref<LevelConfig>&);  // it has a stage with a map

  // Makes the levels that a list of descriptions names. One that can't be read is told and left out.
  void ReadStages(const Json& stages, bool needGoals);
  void Describe(Fields&) override;
};

}  // namespace game

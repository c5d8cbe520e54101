/*
 * Turns stage descriptions into levels and answers what holds for each of them.
 * LevelsRegistry::Describe hands the JSON to ReadStages, which makes a level per entry and has
 * Fill read it, find its stage, parse its goals and bring its numbers into range. Later the
 * getters choose between the level's own value and the stage's, by an override flag or by a number
 * that means "not set". Apart from Rewards and ToString, those that turn to the stage follow
 * stageData unchecked, so a level whose stage may be missing has to pass IsLevelValidToFetch
 * first.
 */
#include "game/levels/LevelConfig.h"

#include "engine/base/FileReader.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/scene/ContentFile.h"
#include "game/core/LogChannels.h"
#include "game/economy/Reward.h"
#include "game/levels/LevelGoalData.h"
#include "game/levels/MapParameters.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/system/ABTestLoader.h"

namespace game {

// ---- What holds: the level's own value or the stage's

Ref<MapParameters> LevelConfig::MapParameters() const { return stageData->_mapParameters; }
LevelDifficulty LevelConfig::LevelDifficulty() const { return overrideDifficulty ? difficulty : stageData->levelDifficulty; }
EndOfLevelType LevelConfig::EndOfLevelType() const { return m_overrideEndOfLevelType ? m_endOfLevelType : stageData->m_endOfLevelType; }
int LevelConfig::Duration() const { return duration >= 1 ? duration : stageData->_gameDuration; }
int LevelConfig::SpawnIndex() const { return spawnIndex >= 1 ? spawnIndex : stageData->_spawnPointPositionIndex; }
// Group 0 is a real choice here, whereas a spawnIndex of 0 still leaves the matter to the stage.
int LevelConfig::SpawnGroupIndex() const { return spawnGroupIndex >= 0 ? spawnGroupIndex : stageData->_spawnPointGroupIndex; }
bool LevelConfig::RestrictedFallingObjects() const {
  return m_overrideRestrictedFallingObjects ? m_restrictedFallingObjects : stageData->m_restrictedFallingObjects;
}
float LevelConfig::EatEverythingTolerance() const {
  return m_overrideEatEverythingTolerance ? m_eatEverythingTolerance : stageData->m_eatEverythingTolerance;
}
bool LevelConfig::EnableRandomRotation() const {
  return m_overrideEnableRandomRotation ? m_enableRandomRotation : stageData->_enableRandomRotation;
}
// A flag decides because a negative rotation has a meaning too: a level can leave open what its
// stage fixes.
float LevelConfig::MapRotation() const { return m_overrideMapRotation ? m_mapRotation : stageData->_mapRotation; }
bool LevelConfig::EnableRandomSpawn() const { return m_overrideEnableRandomSpawn ? m_enableRandomSpawn : stageData->_enableRandomSpawn; }
// One flag switches the bot values as a set. A level that overrides them but leaves botCount at
// its initial 5 gets 5 bots, even if its stage has 8.
bool LevelConfig::EnableBots() const { return overrideEnableBots ? enableBots : stageData->_enableBots; }
int LevelConfig::BotCount() const { return overrideEnableBots ? botCount : stageData->_botCount; }
int LevelConfig::BiggerBotCount() const { return overrideEnableBots ? biggerBotCount : stageData->_biggerBotCount; }
int LevelConfig::BotLevelCap() const { return overrideEnableBots ? m_botLevelCap : stageData->m_botLevelCap; }
bool LevelConfig::SpawnBotsInADifferentGroup() const {
  return overrideEnableBots ? m_spawnBotsInADifferentGroup : stageData->m_spawnBotsInADifferentGroup;
}
bool LevelConfig::BotsRespawnForbidden() const { return overrideEnableBots ? m_botsRespawnForbidden : stageData->m_botsRespawnForbidden; }
// Needs the level's own count to be below 1. As botCount starts at 5, a level must set it to 0;
// Fill raises a negative count to 0, which still qualifies.
bool LevelConfig::SetBotCountToDefault() const { return botCount < 1 && stageData->_setBotCountToDefault; }
bool LevelConfig::SetBiggerBotCountToDefault() const { return biggerBotCount < 1 && stageData->_setBiggerBotCountToDefault; }

float LevelConfig::BotXPGivenModifier() const {
  const float modifier = overrideEnableBots ? m_botXPGivenModifier : stageData->m_botXPGivenModifier;
  // Zero and negative modifiers are replaced by 1, and each call that meets one logs it again.
  if (modifier > 0) return modifier;
  LogChannels::Debug.LogError(Format("[!]LevelConfig.BotXPGivenModifier: {0} is not a valid value. Setting to 1.0f", modifier));
  return 1;
}

std::vector<Ref<ILevelGoalData>> LevelConfig::GetGoals() const { return {goals.begin(), goals.end()}; }

bool LevelConfig::IsBonusLevel() const {
  // Decided by the goals alone: one Loot goal is enough, and an end-of-level type of Bonus plays
  // no part.
  return std::any_of(goals.begin(), goals.end(), [](const Ptr<LevelGoalData>& goal) { return goal->m_goalType == LevelGoalType::Loot; });
}

std::vector<Ptr<IReward>> LevelConfig::Rewards() const {
  std::vector<Ptr<IReward>> rewards;
  if (stageData && stageData->_rewardData) rewards = stageData->_rewardData->Rewards();
  rewards.insert(rewards.end(), m_additionalRewards.begin(), m_additionalRewards.end());
  // Filtered after both lists are joined, so skins disappear from the level's additional rewards
  // as well as from the stage's.
  if (!ABTestLoader::GetRemoteConfig<StageProgressionLevelRegistryConfig>()->SkinRewardsEnabled)
    std::erase_if(rewards, [](const Ptr<IReward>& reward) { return bool(reward.As<RewardSkin>()); });
  return WithoutUseless(std::move(rewards));
}

std::string LevelConfig::ToString() const {
  // Copes with a missing registry or stage, as reports may concern a level that failed to find its
  // stage.
  return (registry ? registry->name : "") + "-" + name + "-" + (stageData ? stageData->name : "");
}

// ---- Lists of levels

bool LevelsRegistry::IsLevelValidToFetch(const Ref<LevelConfig>& level) {
  // The order matters: each check guards the next one, so a null level or one without a stage
  // simply gives false.
  return level && level->stageData && level->stageData->_mapParameters;
}

std::vector<Ref<LevelConfig>> LevelsRegistry::GetLevelsWithScene(const std::string& scene) const {
  std::vector<Ref<LevelConfig>> levels;
  // The validity check must stand before MapParameters(), which would otherwise follow a null
  // stage.
  std::copy_if(items.begin(), items.end(), std::back_inserter(levels),
               [&](const Ref<LevelConfig>& level) { return IsLevelValidToFetch(level) && level->MapParameters()->HasGameScene(scene); });
  return levels;
}

// None: there is no such stage, or its map isn't built yet.
static Ref<StageData> FindStage(const std::string& name) {
  const std::string address = "stages/" + name;
  // The name comes from level data, so it must pass as a file name before it becomes part of an
  // address, and there must be content at that address before anything is loaded.
  if (!Files::IsFileName(name) || !Content::Text(address)) return nullptr;
  const Ref<StageData> stage = Assets::Load<StageData>(address);
  // A stage counts only if the scene of its map has content too; otherwise the caller gets null,
  // just as for an unknown name.
  const bool hasMap = stage && stage->_mapParameters && Content::Text(stage->_mapParameters->m_sceneAssetReference.SceneAddressableKey);
  return hasMap ? stage : nullptr;
}

namespace {

struct StageDescription {  // its values go straight into the level
  // Most settings are read through this reference into the level itself. The members below are
  // held back because Fill has to check or translate them first.
  LevelConfig& level;
  std::string Name{}, Goals{};
  int Difficulty = 0, EndOfLevelType = 0;
  bool OverrideEndOfLevelType = false;
  void Describe(Fields& f) {
    f(NAMED(Name))(NAMED(Goals))(NAMED(Difficulty))(NAMED(OverrideEndOfLevelType))(NAMED(EndOfLevelType));
    f("OverrideRestrictedFallingObjects", level.m_overrideRestrictedFallingObjects);
    f("RestrictedFallingObjects", level.m_restrictedFallingObjects);
    f("OverrideEatEverythingTolerance", level.m_overrideEatEverythingTolerance);
    f("EatEverythingTolerance", level.m_eatEverythingTolerance);
    f("OverrideEnableBots", level.overrideEnableBots)("EnableBots", level.enableBots);
    f("SpawnBotsInADifferentGroup", level.m_spawnBotsInADifferentGroup)("BotsRespawnForbidden", level.m_botsRespawnForbidden);
    f("BotXPGivenModifier", level.m_botXPGivenModifier)("BotLevelCap", level.m_botLevelCap);
    f("BotCount", level.botCount)("BiggerBotCount", level.biggerBotCount)("Duration", level.duration);
    f("SpawnIndex", level.spawnIndex)("SpawnGroupIndex", level.spawnGroupIndex);
    f("OverrideEnableRandomRotation", level.m_overrideEnableRandomRotation)("EnableRandomRotation", level.m_enableRandomRotation);
    f("OverrideMapRotation", level.m_overrideMapRotation)("MapRotation", level.m_mapRotation);
    f("OverrideEnableRandomSpawn", level.m_overrideEnableRandomSpawn)("EnableRandomSpawn", level.m_enableRandomSpawn);
    f("InstantPlay", level.m_instantPlay)("IsAttackLevel", level.m_isAttackLevel)("VehiclesCap", level.m_vehiclesCap);
    f("PlayerStealsBotXpOnKill", level.m_playerStealsBotXpOnKill);
  }
};

// Fills a fresh level from one description. It throws when the goals are damaged, or missing
// though needed, and ReadStages then drops the level.
void Fill(LevelConfig& level, const Json& json, int number, const std::string& where, bool needsGoals) {
  constexpr int MostBots = 30, MostSeconds = 3600;
  constexpr float MostBotGrowth = 10;
  StageDescription stage{level};
  // Has to come first: reading writes into the level directly, and the limits further down correct
  // what it wrote.
  FileReader(json, where).Read(stage);
  level.name = Format("Level-{0}-{1}", number, stage.Name);
  level.stageData = FindStage(stage.Name);
  // Not a reason to throw: the level stays in the list without a stage, keeps its place there, and
  // is passed over by GetLevelsWithScene.
  if (!level.stageData) LogChannels::LevelsRegistry.LogError(where + ": there is no stage " + stage.Name + ", or it has no map");
  level.goals = LevelGoalDataParser::ParseAll(stage.Goals);
  // Goals of type None go before the count is checked, so a list with nothing else is treated as
  // having no goals.
  std::erase_if(level.goals, [](const Ptr<LevelGoalData>& goal) { return goal->m_goalType == LevelGoalType::None; });
  if (needsGoals && level.goals.empty()) throw Error("it has no goals");
  // 0 and numbers out of range leave the stage's difficulty in force. 2 gives SuperHard, while 4
  // is past Special and is ignored.
  if (stage.Difficulty >= 1 && stage.Difficulty <= int(LevelDifficulty::Special)) {
    level.overrideDifficulty = true;
    level.difficulty = LevelDifficulty(stage.Difficulty);
  }
  if (stage.OverrideEndOfLevelType && stage.EndOfLevelType >= 0 && stage.EndOfLevelType <= int(EndOfLevelType::Bonus)) {
    level.m_overrideEndOfLevelType = true;
    level.m_endOfLevelType = EndOfLevelType(stage.EndOfLevelType);
  } else if (stage.OverrideEndOfLevelType) {
    // The override is dropped, so the stage's type holds.
    LogChannels::LevelsRegistry.LogError(Format("Stage {0} has an invalid EndOfLevelType value: {1}.", stage.Name, stage.EndOfLevelType));
  }
  level.botCount = std::clamp(level.botCount, 0, MostBots);
  level.biggerBotCount = std::clamp(level.biggerBotCount, 0, MostBots);
  // Limited from above only, because a duration below 1 must survive to mean "as the stage". 5000
  // becomes 3600, and -1 stays -1.
  level.duration = std::min(level.duration, MostSeconds);
  // Values of 0 or less pass through here; BotXPGivenModifier() turns them into 1 when asked.
  level.m_botXPGivenModifier = std::min(level.m_botXPGivenModifier, MostBotGrowth);
  // At most 99 percent may be left over, so there is always something to eat.
  level.m_eatEverythingTolerance = std::clamp(level.m_eatEverythingTolerance, 0.f, 99.f);
}

}  // namespace

void LevelsRegistry::ReadStages(const Json& stages, bool needGoals) {
  for (const Json& stage : stages) {
    // The position in the description list, counted from 1. Entries left out still count: if the
    // second fails, the third is still called Level 3.
    const int number = int(&stage - &stages[0]) + 1;
    const std::string where = Format("Level {0} in {1}", number, address.empty() ? name : address);
    const Ref<LevelConfig> level = Assets::Make<LevelConfig>();
    try {
      Fill(*level, stage, number, where, needGoals);
    } catch (const std::exception& error) {
      LogChannels::LevelsRegistry.LogError(where + " is left out: " + error.what());
      // The level was made before it was read, so a half-filled one has to be destroyed here. The
      // loop then goes on with the next entry.
      Destroy(level);
      continue;
    }
    // Set only once the level is sound enough to join the list; ToString takes the first part of
    // its text from here.
    level->registry = this;
    items.push_back(level);
  }
}

void LevelsRegistry::Describe(Fields& f) {
  Json stages;
  f(NAMED(stages));
  // Levels are made only while reading, and they are added behind those already in items. Goals
  // are not demanded on this path.
  if (f.IsReading()) ReadStages(stages, false);
}

}  // namespace game

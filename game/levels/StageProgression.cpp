/*
 * Answers what the current level asks of a match, and whether its goals are met. Almost nothing is
 * stored here: the queries go to LevelsService for the level and its stage, and to remote configs
 * for the switches that let a stage override the usual rules. When an override is off or no level
 * applies, many of them return a neutral value such as 0, -1 or an empty reference. Some bot
 * queries instead expect the caller to have asked EnableBotsOverride first.
 */
#include "game/levels/StageProgression.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/Reward.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/HalfBreakConfigs.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelDifficultyToolsConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/Referee.h"
#include "game/levels/StageData.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"

namespace game {

static Ptr<LevelsService> Levels() { return ServiceLocator::FindGlobal<LevelsService>(); }

std::string GameStats::ToString() const {
  return Format("LevelIndex={0}, GameMode={1}, Result={2}, ElapsedTime={3}, BonusInitialTime={4}", LevelIndex, GameMode, Result,
                ElapsedTime.Seconds(), BonusInitialTime.Seconds());
}

// Durations pass through whole seconds: the locals start from the current values, the visitor
// reads or replaces them, and they are written back. Even a pure write therefore drops fractions
// of a second. GameMode, Result and MapBiome aren't kept, so a record read into a fresh object has
// Result Undefined until someone sets it.
void GameStats::Describe(Fields& f) {
  int seconds = ToInt(ElapsedTime.Seconds()), bonusSeconds = ToInt(BonusInitialTime.Seconds());
  f("level", LevelIndex)(NAMED(seconds))(NAMED(bonusSeconds))("coins", Coins)("gems", Gems);
  f("points", Points)("rank", Rank)("mass", Mass)("items", Items)("scores", AdditionalScores);
  ElapsedTime = Duration::FromSeconds(seconds);
  BonusInitialTime = Duration::FromSeconds(bonusSeconds);
}

bool& StageProgression::SkipNextStage() {
  static PerRun<bool> s_skip;
  return *s_skip;
}

// SkipNextStage alone is enough to make a timer match count as no level.
bool StageProgression::Enabled() {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  return modes && modes->IsTimerMode() && !SkipNextStage() && Levels();
}

// Doesn't ask Enabled, so it can return a level while the match isn't one; PlayedLevel adds that
// check.
Ref<LevelConfig> StageProgression::CurrentLevel() const {
  const Ptr<LevelsService> levels = Levels();
  return levels ? levels->CurrentLevel() : Ref<LevelConfig>();
}

Ref<LevelConfig> PlayedLevel() {
  const Ref<StageProgression> stages = StageProgression::Instance();
  return StageProgression::Enabled() && stages ? stages->CurrentLevel() : Ref<LevelConfig>();
}

Ref<StageData> StageProgression::CurrentStage() const { return CurrentLevel() ? CurrentLevel()->StageData() : Ref<StageData>(); }

std::string StageProgression::CurrentStageName() const {
  // A special map's name wins over the stage's, even when a level is set.
  return SpecialMapInfo.IsSpecialMapActive ? SpecialMapInfo.MapName : Levels() ? Levels()->GetStageName() : std::string();
}

static const LevelDifficultyToolsConfig& Tools() { return *ABTestLoader::GetRemoteConfig<LevelDifficultyToolsConfig>(); }

// Gate for the overrides below. True implies a stage and hence a level, which is why they
// dereference both without checking.
bool StageProgression::IsDifficultyToolOn() const { return Enabled() && CurrentStage() && Tools().Active; }

// Uses the stage's size only if the tool and its own switch are both on; otherwise 0 leaves the
// usual size.
int StageProgression::GetStartHoleSize() const {
  return IsDifficultyToolOn() && Tools().EnableStartHoleSizeOverride ? CurrentStage()->_holeStartSize : 0;
}
bool StageProgression::RotateMap() const {
  return IsDifficultyToolOn() && Tools().EnableRandomRotationOverride && CurrentLevel()->EnableRandomRotation();
}
float StageProgression::MapRotation() const {
  return IsDifficultyToolOn() && Tools().EnableRandomRotationOverride ? CurrentLevel()->MapRotation() : -1;
}
bool StageProgression::EnableBotsOverride() const { return IsDifficultyToolOn() && Tools().EnableBotCountOverride; }
// From here to GetBiggerBotCount the level is dereferenced unchecked. A level without bots answers
// false here and 0 as its count, which makes an explicit zero and not the default number.
bool StageProgression::SetBotCountToDefault() const { return CurrentLevel()->EnableBots() && CurrentLevel()->SetBotCountToDefault(); }
bool StageProgression::SetBiggerBotCountToDefault() const {
  return CurrentLevel()->EnableBots() && CurrentLevel()->SetBiggerBotCountToDefault();
}
int StageProgression::GetBotCount() const { return CurrentLevel()->EnableBots() ? CurrentLevel()->BotCount() : 0; }
int StageProgression::GetBiggerBotCount() const { return CurrentLevel()->EnableBots() ? CurrentLevel()->BiggerBotCount() : 0; }
int StageProgression::BotLevelCap() {
  const Ref<LevelConfig> level = PlayedLevel();
  return level ? level->BotLevelCap() : 0;
}
bool StageProgression::EnableSpawnOverride() const { return IsDifficultyToolOn() && Tools().EnableRandomSpawnOverride; }
// Needs the stage's own consent too, on top of the remote switch.
bool StageProgression::EnableXPTableOverride() const {
  return IsDifficultyToolOn() && Tools().EnableXPTableOverride && CurrentStage()->_overrideXpTable;
}
// The maximum itself is still allowed: with _holeMaxLevel 20, level 20 passes and 21 is forbidden.
bool StageProgression::IsHoleLevelUpForbidden(int level) {
  const Ref<StageProgression> stages = Instance();
  return Enabled() && stages && stages->CurrentStage() && stages->CurrentStage()->_holeMaxLevel < level;
}
// DurationOf adds the remote offset to the level's own time; without a level a match lasts 120
// seconds.
int StageProgression::GameDuration() const {
  return CurrentLevel() ? ABTestLoader::GetRemoteConfig<StageProgressionLevelRegistryConfig>()->DurationOf(*CurrentLevel()) : 120;
}
int StageProgression::NumberOfBreaks() const {
  const Ptr<HalfBreakSettingsConfig> breaks = ABTestLoader::GetRemoteConfig<HalfBreakSettingsConfig>();
  // When active, this config replaces the stage's number and works from the duration with the
  // offset already in it.
  if (breaks->Active) return breaks->GetNumberOfBreaks(GameDuration());
  return CurrentStage() ? CurrentStage()->_numberOfBreaks : 0;
}
// Asks LevelsService to update when there is no stage yet, then looks again, so despite being
// const it can change the service's state.
Ref<MapParameters> StageProgression::MapParameters() const {
  if (!CurrentStage() && Levels()) Levels()->UpdateCurrentStage();
  const Ref<StageData> stage = CurrentStage();
  return stage ? stage->_mapParameters : Ref<game::MapParameters>();
}
bool StageProgression::ShowJoystickTutorial() const { return !CurrentStage() || !CurrentStage()->HasTutorial(); }

bool StageProgression::HasKeptWin() { return Preferences::Has(KeptWinKey); }

bool StageProgression::AllMissionsAndEndOfLevelMechanicCompleted() const {
  Ptr<EndOfLevelMechanicService> endOfLevel;
  // The order matters: a stage already finishing counts as succeeded without a look at the
  // service, a missing service or mechanic counts too, and the handler is touched only once a
  // mechanic is known to exist.
  const bool hasSucceeded = m_finishingStage || !ServiceLocator::TryGetSceneService(endOfLevel) || !endOfLevel->HasEndOfLevelMechanic() ||
                            endOfLevel->CurrentEndOfLevelMechanicHandler->HasSucceeded();
  const Ref<Referee> match = Referee::Instance();
  // Giving up overrides everything else, even with all missions done.
  return AllMissionsCompleted && hasSucceeded && !(match && match->PlayerGiveUp);
}

std::vector<ResourceData> StageProgression::GetResourcesForCurrentStage() const {
  std::vector<ResourceData> resources;
  if (!CurrentLevel()) return resources;
  // Keeps currency rewards with a positive amount and a non-zero resource type; other kinds of
  // reward fail the cast and are passed over.
  for (const Ptr<IReward>& reward : CurrentLevel()->Rewards())
    if (const Ptr<RewardCurrency> money = reward.As<RewardCurrency>(); money && money->Amount() > 0 && int(money->ResourceType()))
      resources.push_back(money->m_resourceData);
  return resources;
}

// Parsed from the saved JSON on each call, independent of the current level.
std::vector<Ptr<IReward>> StageProgression::PendingRewards() {
  return RewardsListParser::WonRewardsFromJson(GameData::PendingLevelRewards(), "level_special_reward");
}

// The preference key is the enumerator's name, so renaming a HintType value makes players' saved
// progress for it unreachable.
bool StageProgression::IsHintCompleted(HintType type) { return Preferences::GetInt(EnumName(type)) != 0; }
void StageProgression::SetHintCompleted(HintType type, bool completed) { Preferences::Set(EnumName(type), int32_t(completed)); }

}  // namespace game

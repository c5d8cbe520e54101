/*
 * Chooses the level of the next match and finds levels by index, in registries that come from the
 * remote config and, where missing, from SetFallbacks. UpdateCurrentStage picks by game mode or by
 * the player's progress, gets the level through Take, which swaps in a fallback if the stage is
 * absent, and stores it through MakeCurrent. A level forced by the level tool lies beside the
 * chosen one and hides it in CurrentLevel until OnGameDestroy. The rest keeps results, collects
 * skin rewards and sends reports.
 */
#include "game/levels/LevelsService.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "game/core/LogChannels.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/Reward.h"
#include "game/economy/SkinParameters.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsAnalyticsConfig.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/player/GameData.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsRecords.h"

namespace game {

static void Report(const std::string& problem) {
  Brindle::LogException(std::make_exception_ptr(Error("[" + LogChannels::LevelsRegistry.Label + "] " + problem)));
}

LevelsService::LevelsService(Ptr<SignalService> signalService, Ptr<StageProgressionLevelRegistryConfig> registryConfig,
                             Ptr<LevelsAnalyticsConfig> analyticsConfig)
    : m_signalService(std::move(signalService)),
      m_stageProgressionLevelRegistryConfig(std::move(registryConfig)),
      m_levelsAnalyticsConfig(std::move(analyticsConfig)) {
  // A registry may be null here: List::Count treats it as zero levels, and SetFallbacks can fill
  // the gap later.
  const StageProgressionLevelRegistryConfig& config = *m_stageProgressionLevelRegistryConfig;
  m_ftue.registry = config.Ftue_Registry();
  m_mainList.registry = config.MainList_Registry();
  m_endGame.registry = config.EndGame_Registry();
  m_battleRoyale.registry = config.BattleRoyale_Registry();
  m_speedRun.registry = config.SpeedRun_Registry();
  m_signalService->ObserveSignal<RequestUnlockableSkinsSignal>(this, &LevelsService::OnRequestUnlockableSkins);
}

void LevelsService::Dispose() {
  m_signalService->RemoveSignalObserver<RequestUnlockableSkinsSignal>(this, &LevelsService::OnRequestUnlockableSkins);
}

// ---- The current level

Ref<LevelConfig> LevelsService::CurrentLevel() const {
  // The flag can be set without a forced level, as SetLevel accepts null; then the ordinary
  // current level is the answer.
  return m_isForcedByLevelTool && m_forcedByLevelToolLevelConfig ? m_forcedByLevelToolLevelConfig : m_currentLevel;
}
Ref<StageData> LevelsService::GetCurrentStage() const { return m_currentLevel ? m_currentLevel->stageData : nullptr; }
int LevelsService::CurrentLevelIndex() const { return m_isForcedByLevelTool ? -1 : GameData::CurrentLevelIndex(); }
LevelDifficulty LevelsService::CurrentDifficulty() const { return CurrentLevel()->LevelDifficulty(); }
std::string LevelsService::StageName() const { return m_currentLevel ? m_currentLevel->ToString() : ""; }
std::string LevelsService::GetStageName() const {
  return m_isForcedByLevelTool && CurrentLevel() ? CurrentLevel()->stageData->name : StageName();
}

bool LevelsService::InstantPlay() const {
  // A forced level starts at once, even while DEBUG_ForceDisableInstantPlay is on.
  if (m_isForcedByLevelTool) return true;
  return m_currentLevel && m_currentLevel->InstantPlay() && !m_instantPlayForcedDisabled;
}

MapParameters::Biome LevelsService::CurrentBiome() const {
  if (LevelsRegistry::IsLevelValidToFetch(CurrentLevel())) return CurrentLevel()->MapParameters()->m_biome;
  LogChannels::LevelsRegistry.LogError("Current level or its MapParameters is null, cannot determine biome.");
  return MapParameters::Biome::None;
}

bool LevelsService::IsCurrentLevelBonusLevel() const {
  if (m_currentLevel) return m_currentLevel->IsBonusLevel();
  LogChannels::LevelsRegistry.LogError("Current level is null, cannot determine if it is a bonus level.");
  return false;
}

bool LevelsService::CurrentLevelNeedsToFixMissingCollectedObjects() const {
  const Ref<LevelConfig> level = CurrentLevel();
  return level && level->stageData && level->stageData->_fixMissingCollectedObjects;
}

bool LevelsService::IsCurrentLevelFTUE() const { return IsLevelFTUE(m_currentLevel); }
bool LevelsService::IsLevelFTUE(Ref<LevelConfig> level) const { return level && m_ftue.registry && level->registry == m_ftue.registry; }

void LevelsService::SetLevel(Ref<LevelConfig> levelData, bool isForcedByLevelTool) {
  if (!isForcedByLevelTool) {
    m_currentLevel = levelData;
    return;
  }
  // m_currentLevel stays as it was, so the ordinary level is still there when the tool is done. A
  // null level turns forcing on but keeps the level that was forced before.
  m_isForcedByLevelTool = true;
  if (levelData) m_forcedByLevelToolLevelConfig = levelData;
}

void LevelsService::OnGameDestroy() {
  // Cleared first, because UpdateCurrentStage may raise CurrentLevelChanged, whose handlers would
  // otherwise still get the forced level from CurrentLevel.
  m_isForcedByLevelTool = false;
  UpdateCurrentStage();
}

// ---- The lists

int LevelsService::List::Count() const { return registry ? registry->Count() : 0; }
std::string LevelsService::List::Name() const { return registry ? registry->name : "Not set"; }
int LevelsService::FTUE_LevelsCount() const { return m_ftue.Count(); }
int LevelsService::MainList_LevelsCount() const { return m_mainList.Count(); }
std::string LevelsService::FTUE_RegistryName() const { return m_ftue.Name(); }
std::string LevelsService::MainList_RegistryName() const { return m_mainList.Name(); }
std::string LevelsService::EndGame_RegistryName() const { return m_endGame.Name(); }

void LevelsService::SetFallbacks(Ref<LevelsRegistry> ftue, Ref<LevelsRegistry> mainList, Ref<LevelsRegistry> gameLoop,
                                 Ref<LevelsRegistry> battleRoyale, Ref<LevelsRegistry> speedRun) {
  const auto set = [](List& list, const Ref<LevelsRegistry>& fallback) {
    list.fallback = fallback;
    // The configured registry wins even if it is empty; the fallback stands in for a missing one.
    if (!list.registry) list.registry = fallback;
  };
  set(m_ftue, ftue);
  set(m_mainList, mainList);
  set(m_endGame, gameLoop);
  set(m_battleRoyale, battleRoyale);
  set(m_speedRun, speedRun);
  if (m_endGame.Count() == 0) m_endGame.registry = gameLoop;  // the others may be empty, but there is always a next level
}

// Each list is counted round. A level whose stage isn't there gives way to the fallback's level in its place.
Ref<LevelConfig> LevelsService::Take(const List& list, int levelIndex) const {
  // The list must not be empty, or this divides by zero, so callers check the count first. With 5
  // levels, index 7 gives item 7 % 5 = 2.
  const Ref<LevelConfig> level = list.registry->items[levelIndex % list.Count()];
  if (level->stageData) return level;
  // insert tells whether the level is new to the set, so a missing stage is reported once per
  // level and not at every lookup.
  if (m_missing.insert(level).second)
    Report(
        "Logging NON-Fatal exception as fallback level is used due to remotely configured level not being available. "
        "The name of this level is: " +
        level->name);
  if (!list.fallback || list.fallback->items.empty()) return nullptr;
  LogChannels::LevelsRegistry.LogDebug(
      Format("Couldn't find valid stage data for level {0} in registry \"{1}\".\nFalling back to registry \"{2}\"", levelIndex, list.Name(),
             list.fallback->name));
  // Starts at the same index, counted round by the fallback's own length, and goes on until a
  // level has a stage. Index 7 with 4 fallback levels tries items 3, 0, 1, 2.
  for (int i = 0; i < list.fallback->Count(); ++i) {
    const Ref<LevelConfig> substitute = list.fallback->items[(levelIndex + i) % list.fallback->Count()];
    if (substitute->stageData) return substitute;
  }
  return nullptr;
}

Ref<LevelConfig> LevelsService::GetLevelData(int levelIndex) const {
  // CurrentLevelIndex gives -1 for a forced level, so that index leads back to it here.
  if (levelIndex < 0) return m_isForcedByLevelTool ? CurrentLevel() : nullptr;
  // Takes off the lengths of the earlier lists. With 3 first-time and 10 main levels, index 5 is
  // main item 2, and index 15 gives 12 and then 2, so end game item 2.
  const int inMainList = levelIndex - m_ftue.Count(), inEndGame = inMainList - m_mainList.Count();
  if (inMainList < 0) return Take(m_ftue, levelIndex);
  if (inEndGame < 0) return Take(m_mainList, inMainList);
  if (m_endGame.Count() > 0) return Take(m_endGame, inEndGame);
  Report(Format("Couldn't find any valid level config for level {0} in the current registries.", levelIndex));
  return nullptr;
}

Duration LevelsService::GetLevelDuration(int levelIndex) const {
  const Ref<LevelConfig> level = GetLevelData(levelIndex);
  return Duration::FromSeconds(level ? m_stageProgressionLevelRegistryConfig->DurationOf(*level) : 0);
}

// ---- Choosing

void LevelsService::MakeCurrent(Ref<LevelConfig> level) {
  // Choosing the same level again raises no event. The level and its stage must both exist, since
  // the log line reads them; Take returns none rather than a level without a stage.
  if (level != m_currentLevel) CurrentLevelChanged.Raise();
  m_currentLevel = level;
  LogChannels::LevelsRegistry.LogDebug("Current Stage changed to \"" + level->stageData->name + "\" (level \"" + level->name + "\")");
}

Ref<LevelConfig> LevelsService::ChooseByProgress() const {
  // Here the lists have counters of their own, unlike the single index of GetLevelData. Comparing
  // a counter with the list's count also keeps an empty list away from Take. Once the first-time
  // phase is completed, its list is skipped whatever its counter says.
  if (!GameData::IsFTUECompleted() && GameData::FTUEGameCount() < m_ftue.Count()) return Take(m_ftue, GameData::FTUEGameCount());
  if (GameData::MainListGameCount() < m_mainList.Count()) return Take(m_mainList, GameData::MainListGameCount());
  if (m_endGame.Count() > 0) return Take(m_endGame, GameData::EndGameCount());
  Report(
      "Couldn't find any current stage as gameloop/endGameRegistry is null. "
      "This is against how the level registries system is currently working.");
  return nullptr;
}

// Modes that live from their rivals don't play a level without any: an earlier one, or their own first one.
Ref<LevelConfig> LevelsService::WithBots(Ref<LevelConfig> level, const List& modeList) const {
  if (level->EnableBots() || !level->registry) return level;
  const std::vector<Ref<LevelConfig>>& levels = level->registry->items;
  // The condition tests i before lowering it, so the search begins just before the level and runs
  // down to item 0: from item 4 it looks at 3, 2, 1, 0. A level at item 0 has no earlier one and
  // goes on to the mode's list.
  for (size_t i = std::find(levels.begin(), levels.end(), level) - levels.begin(); i-- > 0;)
    if (levels[i]->stageData && levels[i]->EnableBots()) return levels[i];
  const Ref<LevelConfig> first = modeList.Count() > 0 ? Take(modeList, 0) : nullptr;
  return first ? first : level;
}

void LevelsService::UpdateCurrentStage() {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  // Without a manager the mode is Timer, which must not count as special, because modes is
  // dereferenced below for special modes.
  const GameMode mode = modes ? modes->CurrentGameMode() : GameMode::Timer;
  const bool isSpecialMode = GameModeManager::IsSpecial(mode);
  const List& modeList = mode == GameMode::SpeedRun ? m_speedRun : m_battleRoyale;
  // From the hub, a special mode plays a random level of its own list, and progress has no say. If
  // Take finds none, the current level stays.
  if (isSpecialMode && modes->WasTriggeredFromHub && modeList.Count() > 0) {
    if (const Ref<LevelConfig> level = Take(modeList, Random::Range(0, modeList.Count()))) MakeCurrent(level);
    return;
  }
  Ref<LevelConfig> level = ChooseByProgress();
  if (level && isSpecialMode) {
    // WithBots gets the old value before exchange overwrites level, so chosen keeps the level
    // picked by progress for the log.
    const Ref<LevelConfig> chosen = std::exchange(level, WithBots(level, modeList));
    if (level != chosen)
      LogChannels::LevelsRegistry.LogDebug(
          Format("Current level \"{0}\" doesn't support game mode {1}.\nChanging it to fallback level \"{2}\" instead.", chosen->name, mode,
                 level->name));
  }
  if (level) MakeCurrent(level);
  AnalyticsController::UpdateStageProgressionAnalyticsContext();
}

// ---- Results

std::shared_ptr<LevelPersistentData> LevelsService::GetLevelPersistentData(int levelIndex) const {
  if (const std::shared_ptr<LevelPersistentData>* stored = GameData::LevelsData()->Levels().Find(levelIndex)) return *stored;
  // This record isn't put into the store here; until SetLevelPersistentData gets it, a second call
  // makes another one.
  const auto data = std::make_shared<LevelPersistentData>();
  if (levelIndex < GameData::CurrentLevelIndex()) *data = {3, 300};  // played before results were kept
  return data;
}

void LevelsService::SetLevelPersistentData(int levelIndex, std::shared_ptr<LevelPersistentData> levelData) {
  GameData::LevelsData()->SetDataForLevel(levelIndex, std::move(levelData));
  GameData::SaveLevelsData();
}

void LevelsService::OnRequestUnlockableSkins(const RequestUnlockableSkinsSignal& signal) {
  // With skin rewards off the asker gets no answer at all, not an empty list.
  if (!m_stageProgressionLevelRegistryConfig->SkinRewardsEnabled || !signal.SkinIdsRequest) return;
  std::vector<Ref<SkinParameters>> skins;
  // Skins come in the order in which the levels first give them, and the search before push_back
  // keeps duplicates out. The lists of the two special modes aren't looked through.
  for (const List* list : {&m_ftue, &m_mainList, &m_endGame}) {
    if (!list->registry) continue;
    for (const Ref<LevelConfig>& level : list->registry->items)
      for (const Ptr<IReward>& reward : level->Rewards())
        if (const Ptr<RewardSkin> skin = reward.As<RewardSkin>())
          if (std::find(skins.begin(), skins.end(), skin->Skin) == skins.end()) skins.push_back(skin->Skin);
  }
  signal.SkinIdsRequest(skins);
}

// ---- Reports

const std::vector<float>& LevelsService::TrackGoalPercentageReached() const { return m_levelsAnalyticsConfig->GoalPercentageReached; }
int LevelsService::TrackGameSecondsData() const { return m_levelsAnalyticsConfig->TrackGameSecondsData; }

void LevelsService::AddLevelParamsToTrackingParams(Json& props) const {
  if (!CurrentLevel()) return;
  props["difficulty"] = EnumName(CurrentDifficulty());
  props["duration"] = CurrentLevel()->Duration();
}

void LevelsService::TrackAnalyticsStart() const {
  const Ref<LevelConfig> level = CurrentLevel();
  if (m_isForcedByLevelTool || !level) return;
  // Reports number the levels from 1, so index 0 goes out as 1. The data is set before the start
  // call, so that it is in place by then.
  AnalyticsController::AnalyticsData = {GameData::CurrentLevelIndex() + 1, GetStageName(),
                                        level->MapParameters() ? level->MapParameters()->MapId() : "", level->GetGoals()};
  AnalyticsController::StageProgressionMatchStart();
}

static void Send(const AdjustLevelAnalytics& analytics, const AdjustLevelAnalytics::Data& data, int number) {
  if (data.Token().empty()) return;
  LogChannels::Analytics.LogDebug("Send " + analytics.eventName + " (" + std::to_string(number) + ") analytic with token=" + data.Token());
  Brindle::TrackCustomEventWithContext(data.Token(), {}, {}, {Brindle::AnalyticsProvider::Adjust});
}

// Ends at the first entry with exactly this number, so a later duplicate isn't sent.
static void SendFirst(const AdjustLevelAnalytics& analytics, int number) {
  for (const AdjustLevelAnalytics::Data& data : analytics.analyticsData)
    if (data.number == number) return Send(analytics, data, number);
}

void LevelsService::SendLevelCompletedAnalytics(int levelIndex) {
  const int number = levelIndex + 1;
  SendFirst(m_levelsAnalyticsConfig->gameCompleted, number);
  const AdjustLevelAnalytics& recurring = m_levelsAnalyticsConfig->levelsCompletedRecurring;
  // Sends every entry whose number divides the level's: entries 5 and 10 both fire at level 10,
  // which is index 9. The test for > 0 avoids a division by zero.
  for (const AdjustLevelAnalytics::Data& data : recurring.analyticsData)
    if (data.number > 0 && number % data.number == 0) Send(recurring, data, number);
}

// gameCount is compared as it comes, without the + 1 that a level index gets.
void LevelsService::SendMatchCompletedAnalytics(int gameCount) { SendFirst(m_levelsAnalyticsConfig->matchGameCount, gameCount); }

}  // namespace game

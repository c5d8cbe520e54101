/*
 * Keeps the player's progress in one State of stored values, which the rest of the game reads and
 * moves through static functions. StageCompleted moves the index in the whole sequence and the
 * count of the list being played. Initialize needs the levels service: when the length of a list
 * has changed, it splits the index anew into the three counts. Records are handed out as shared
 * pointers, edited in place and written by a forced save. The developer functions at the end set
 * the progress counts together or erase everything.
 */
#include "game/player/GameData.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/PersistentValue.h"
#include "game/core/SerializableDateTime.h"
#include "game/core/ServiceLocator.h"
#include "game/levels/LevelsService.h"
#include "game/liveops/LevelRaceData.h"
#include "game/player/ChestRewardPersistentData.h"
#include "game/player/LevelsPersistentData.h"
#include "game/player/LiveOpsPersistedData.h"
#include "game/player/OffersServicePersistentData.h"
#include "game/system/ABTestLoader.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

namespace {

using Rule = ConflictResolution;
template <class R> using RecordValue = PersistentValue<std::shared_ptr<R>>;

constexpr int MostCounted = 1'000'000'000;  // who adds a few levels to it still gets a number

// The first argument of a value is the key it is stored under, so a changed key loses what players
// already have. Numbers are kept under Rule::Greatest; flags, text and records under Rule::Latest.
struct State {
  PersistentValue<int> GameCountData{"pv_game_count", sdk::AnalyticsStorageHelper::GetSuccessfulGameCount(), Rule::Greatest};
  PersistentValue<int> CurrentLevelIndexData{"current_stage_index", Rule::Greatest};
  PersistentValue<int> SessionCountData{"pv_session_count", GameData::GetAppLaunchCount(), Rule::Greatest};
  PersistentValue<int> SessionCountTodayData{"pv_session_count_today", 1, Rule::Greatest};
  PersistentValue<int64_t> FirstSessionOfDay{"pv_first_session_day", Rule::Greatest};  // in Unix seconds
  PersistentValue<float> BiggestSizeData{"pv_biggest_size", 1, Rule::Greatest};
  // The type needs game:: here because the member of the same name hides it inside State.
  RecordValue<game::LiveOpsPersistedData> LiveOpsPersistedData{"live_ops_data", New<game::LiveOpsPersistedData>(), Rule::Latest};
  RecordValue<ChestRewardPersistentData> LevelChestRewardData{"pv_chest_reward_data", New<ChestRewardPersistentData>(), Rule::Latest};
  RecordValue<OffersServicePersistentData> OffersServicePersistedData{"pv_offers_data", New<OffersServicePersistentData>(), Rule::Latest};
  RecordValue<game::LevelsPersistentData> LevelsPersistentData{"pv_levels_data", New<game::LevelsPersistentData>(), Rule::Latest};
  PersistentValue<bool> FtueCompletedData{"pv_ftue_completed", Rule::Latest};
  PersistentValue<int> FtueLevelCompletedCountData{"pv_ftue_game_count", Rule::Greatest};
  PersistentValue<int> MainListLevelCompletedCountData{"pv_main_list_game_count", Rule::Greatest};
  PersistentValue<int> EndGameLevelCompletedCountData{"pv_end_game_count", Rule::Greatest};
  // No list has a length of -1, so the first Initialize finds a difference and derives the counts.
  // Both lengths are left out of the mending in the constructor, which would turn -1 into 0.
  PersistentValue<int> FtueOriginalLevelsCountData{"pv_ftue_original_levels_count", -1, Rule::Greatest};
  PersistentValue<int> MainListOriginalLevelsCountData{"pv_main_list_original_levels_count", -1, Rule::Greatest};
  PersistentValue<std::string> PendingLevelRewardsData{"pv_pending_level_rewards", Rule::Latest};
  Event<> OnEraseAllData;
  bool IsInitialized = false;
  Ref<game::LevelsService> levelsService;

  State() {
    for (PersistentValue<int>* count : {&GameCountData, &CurrentLevelIndexData, &SessionCountData, &SessionCountTodayData,
                                        &FtueLevelCompletedCountData, &MainListLevelCompletedCountData, &EndGameLevelCompletedCountData})
      Mend(*count);
  }
  // Brings a stored count into the range from 0 to MostCounted: -5 becomes 0, and 2,000,000,000
  // becomes 1,000,000,000. A count already in range is neither logged nor written.
  static void Mend(PersistentValue<int>& count) {
    const int possible = std::clamp(count.Value(), 0, MostCounted);
    if (count == possible) return;
    LogChannels::Persistence.LogError(Format("What is stored as \"{0}\" can't be {1}: it is {2} now", count.Key, count.Value(), possible));
    count.SetValue(possible);
  }

  template <class R> static std::shared_ptr<R> New() { return std::make_shared<R>(); }
};
// GetAppLaunchCount is called while State is being built, so it must not read s_state itself.
PerRun<State> s_state;

// Needs the levels service to be registered, and so does whatever compares a count with the length
// of a list.
int FtueLength() { return GameData::LevelsService()->FTUE_LevelsCount(); }
int MainListLength() { return GameData::LevelsService()->MainList_LevelsCount(); }

const DateTime UnixStart(1970, 1, 1);
// The day changes at midnight UTC, not at the player's local midnight.
DateTime Today() { return SerializableDateTime::currentDateTimeUtc().Date(); }

// The limit is applied before adding, so a full count stays where it is: 999,999,999 and
// 1,000,000,000 both give 1,000,000,000.
void Increment(PersistentValue<int>& value) { value.SetValue(std::min(value.Value(), MostCounted - 1) + 1); }

}  // namespace

// ---- Reading

bool GameData::IsInitialized() { return s_state->IsInitialized; }
int GameData::CurrentLevelIndex() { return s_state->CurrentLevelIndexData; }
int GameData::GameCount() { return s_state->GameCountData; }
int GameData::FTUEGameCount() { return s_state->FtueLevelCompletedCountData; }
int GameData::MainListGameCount() { return s_state->MainListLevelCompletedCountData; }
int GameData::EndGameCount() { return s_state->EndGameLevelCompletedCountData; }
int GameData::FTUEOriginalLevelsCount() { return s_state->FtueOriginalLevelsCountData; }
int GameData::MainListOriginalLevelsCount() { return s_state->MainListOriginalLevelsCountData; }
int GameData::SessionCount() { return s_state->SessionCountData; }
int GameData::SessionCountToday() { return s_state->SessionCountTodayData; }
float GameData::BiggestSize() { return s_state->BiggestSizeData; }
const std::string& GameData::PendingLevelRewards() { return s_state->PendingLevelRewardsData; }
// Reads a stored flag, while IsMainListCompleted compares the stored count with the present length
// of the list on each call.
bool GameData::IsFTUECompleted() { return s_state->FtueCompletedData; }
bool GameData::IsMainListCompleted() { return MainListGameCount() >= MainListLength(); }
// The pointer leads to the record in use, so edits are seen by other holders at once, but they are
// written only by a forced save.
std::shared_ptr<LiveOpsPersistedData> GameData::LiveOpsData() { return s_state->LiveOpsPersistedData; }
std::shared_ptr<ChestRewardPersistentData> GameData::CurrentLevelChestRewardData() { return s_state->LevelChestRewardData; }
std::shared_ptr<OffersServicePersistentData> GameData::OffersServiceData() { return s_state->OffersServicePersistedData; }
std::shared_ptr<LevelsPersistentData> GameData::LevelsData() { return s_state->LevelsPersistentData; }
Event<>& GameData::OnEraseAllData() { return s_state->OnEraseAllData; }

Ptr<LevelsService> GameData::LevelsService() {
  Ref<game::LevelsService>& service = s_state->levelsService;
  // An empty reference is looked up again on the next call, so an early miss isn't remembered.
  if (!service) service = ServiceLocator::Global()->Get<game::LevelsService>();
  return service.Get();
}

// Goes by the index alone, not by the stored flag, because Initialize uses it to set that flag.
bool GameData::CalculateFTUECompleted() { return CurrentLevelIndex() >= FtueLength(); }

int GameData::CalculateCurrentFTUEGamesPlayed() {
  if (CurrentLevelIndex() < 1) return 0;
  return IsFTUECompleted() ? FtueLength() : CurrentLevelIndex();
}

// With 10 first-time levels and 50 in the main list, an index of 30 gives 20. An index of 75 gives
// 65, cut to 50; the other 15 belong to the end game.
int GameData::CalculateCurrentMainListGamesPlayed() {
  if (CurrentLevelIndex() < 1 || !IsFTUECompleted()) return 0;
  return std::min(CurrentLevelIndex() - FtueLength(), MainListLength());
}

int GameData::CalculateCurrentEndGamesPlayed() {
  if (CurrentLevelIndex() < 1 || !IsMainListCompleted()) return 0;
  return CurrentLevelIndex() - FtueLength() - MainListLength();
}

// A system that is disabled during the first-time levels counts from their end. With 10 of them,
// an index of 14 gives 4, and an index of 7 gives -1; a system that isn't disabled gets 14 and 7.
int GameData::FetchLevelCountForSystem(FTUEConfig::DisablableSystems system) {
  if (!ABTestLoader::GetRemoteConfig<FTUEConfig>()->IsSystemDisabledDuringFTUE(system)) return CurrentLevelIndex();
  return IsFTUECompleted() ? CurrentLevelIndex() - FtueLength() : -1;
}

// One less than the helper's count, but not below 0: 5 gives 4, while 1 and 0 both give 0. It is
// also the starting value of the session count.
int GameData::GetAppLaunchCount() { return std::max(sdk::AnalyticsStorageHelper::GetAppLaunchCount() - 1, 0); }

double GameData::GetSecondsSinceAppInstall() {
  const std::optional<DateTime> installed = sdk::AnalyticsStorageHelper::GetFirstAppLaunchDate();
  return installed ? (SerializableDateTime::currentDateTimeUtc() - *installed).Seconds() : 0;
}

// ---- What happens in the game

void GameData::Initialize() {
  State& state = *s_state;
  if (FTUEOriginalLevelsCount() != FtueLength() || MainListOriginalLevelsCount() != MainListLength()) {  // the lists have changed
    // The order matters. The counts of games played read the flag set here, and the end game count
    // reads the main list count through IsMainListCompleted, so each must be stored before the
    // next is calculated.
    state.FtueCompletedData.SetValue(CalculateFTUECompleted());
    state.FtueLevelCompletedCountData.SetValue(CalculateCurrentFTUEGamesPlayed());
    state.MainListLevelCompletedCountData.SetValue(CalculateCurrentMainListGamesPlayed());
    state.EndGameLevelCompletedCountData.SetValue(CalculateCurrentEndGamesPlayed());
    state.FtueOriginalLevelsCountData.SetValue(FtueLength());
    state.MainListOriginalLevelsCountData.SetValue(MainListLength());
  }
  state.IsInitialized = true;
}

void GameData::IncrementSessionCount() { Increment(s_state->SessionCountData); }

void GameData::IncrementSessionCountToday() {
  const DateTime countedDay = (UnixStart + Duration::FromSeconds(double(s_state->FirstSessionOfDay.Value()))).Date();
  // With 0 stored, the counted day is 1 January 1970, so the count starts over and ends at 1. If
  // the clock has gone back, the difference is negative and the old count goes on.
  if ((Today() - countedDay).Days() >= 1) {
    s_state->FirstSessionOfDay.SetValue(int64_t((Today() - UnixStart).Seconds()));
    s_state->SessionCountTodayData.SetValue(0);
  }
  Increment(s_state->SessionCountTodayData);
}

void GameData::OnGameCompleted() { Increment(s_state->GameCountData); }

void GameData::StageCompleted() {
  State& state = *s_state;
  Increment(state.CurrentLevelIndexData);
  LogChannels::Levels.LogDebug("Update level count data");
  if (IsFTUECompleted()) {
    // Decided before counting, so the last level of the main list still belongs to it: with 50
    // levels and a count of 49, this one makes 50, and the next goes to the end game.
    const bool isEndGame = IsMainListCompleted();
    PersistentValue<int>& count = isEndGame ? state.EndGameLevelCompletedCountData : state.MainListLevelCompletedCountData;
    LogChannels::Levels.LogDebug(
        Format(isEndGame ? "Set End Game Count Data to: {0}" : "Set Main list Game Count Data to: {0}", count + 1));
    return Increment(count);
  }
  if (FTUEGameCount() >= FtueLength()) return;
  LogChannels::Levels.LogDebug(Format("Set FTUE Game Count Data to: {0}", FTUEGameCount() + 1));
  Increment(state.FtueLevelCompletedCountData);
  // The flag is set by the level that fills the list, so the level after it is the first to be
  // counted in the main list.
  if (FTUEGameCount() < FtueLength()) return;
  LogChannels::Levels.LogDebug("FTUE Completed!");
  state.FtueCompletedData.SetValue(true);
}

void GameData::SetPendingLevelRewards(std::string rewards) { s_state->PendingLevelRewardsData.SetValue(std::move(rewards)); }
// The new size isn't compared with the present one here.
void GameData::SetNewBiggestSize(float newSize) { s_state->BiggestSizeData.SetValue(newSize); }

// ---- Records

void GameData::ForceLiveOpsData(std::shared_ptr<LiveOpsPersistedData> data) { s_state->LiveOpsPersistedData.SetValueForced(data); }
bool GameData::IsLiveOpsEventSeen(const std::string& eventConfigEventId) { return LiveOpsData()->IsEventSeen(eventConfigEventId); }

void GameData::MarkAllEventsAsUnseen() {
  for (const auto& event : LiveOpsData()->Events) event->DidOpenWindow = false;
  // The record is the same object as before and so equals itself; only a forced save gets the
  // edits written.
  ForceLiveOpsData(LiveOpsData());
}

void GameData::ClearAllLiveEvents() {
  LiveOpsData()->Events.clear();
  ForceLiveOpsData(LiveOpsData());
}

// SetNewTarget also takes back the claim but leaves the rewards alone, so these are replaced
// separately, before the one save that covers both.
void GameData::UpdateLevelChestRewardData(int startValue, int newTarget, const std::string& newRewardJson, int chestIndex) {
  const std::shared_ptr<ChestRewardPersistentData> chest = CurrentLevelChestRewardData();
  chest->SetNewTarget(startValue, newTarget, chestIndex);
  chest->Rewards = newRewardJson;
  s_state->LevelChestRewardData.SetValueForced(chest);
}

void GameData::UpdateOffersServiceData() { s_state->OffersServicePersistedData.SetValueForced(OffersServiceData()); }
void GameData::SaveLevelsData() { s_state->LevelsPersistentData.SetValueForced(LevelsData()); }

// ---- For developers

void GameData::ForceLevel(int level) {
  if (level < 0) return;
  const int inMainList = level - FtueLength();
  if (inMainList < 0) return ForceFTUE(level);
  if (inMainList < MainListLength()) return ForceMainList(inMainList);
  ForceEndGameList(inMainList - MainListLength());
}

// Callers pass full lengths for the lists already behind the player, so that the index, the sum of
// the three, comes out right. UpdateCurrentStage is called last, when all these values agree.
static void ForceCounts(bool isFtueCompleted, int ftue, int mainList, int endGame) {
  s_state->FtueCompletedData.SetValue(isFtueCompleted);
  s_state->FtueLevelCompletedCountData.SetValue(ftue);
  s_state->MainListLevelCompletedCountData.SetValue(mainList);
  s_state->EndGameLevelCompletedCountData.SetValue(endGame);
  s_state->CurrentLevelIndexData.SetValue(ftue + mainList + endGame);
  GameData::LevelsService()->UpdateCurrentStage();
}

static void ForgetResultsFrom(int levelIndex) {
  // The levels are collected first because ClearDataForLevel removes entries from the very table
  // this loop walks through.
  std::vector<int> levels;
  for (auto [level, result] : GameData::LevelsData()->Levels())
    if (level >= levelIndex) levels.push_back(level);
  for (const int level : levels) GameData::LevelsData()->ClearDataForLevel(level);
}

// The full length isn't accepted: having finished the first-time levels is place 0 of the main
// list, which also sets the flag.
void GameData::ForceFTUE(int value) {
  if (value >= 0 && value < FtueLength()) ForceCounts(false, value, 0, 0);
}

void GameData::ForceMainList(int value) {
  if (value < 0 || value >= MainListLength()) return;
  ForceCounts(true, FtueLength(), value, 0);
  ForgetResultsFrom(value);
}

void GameData::ForceEndGameList(int value) {
  if (value < 0) return;
  ForceCounts(true, FtueLength(), MainListLength(), value);
  ForgetResultsFrom(value);
}

void GameData::EraseData() {
  State& state = *s_state;
  state.GameCountData.SetValue(0);
  state.SessionCountData.SetValue(0);
  state.SessionCountTodayData.SetValue(0);
  state.FirstSessionOfDay.SetValue(0);
  state.FtueLevelCompletedCountData.SetValue(0);
  state.FtueCompletedData.SetValue(false);
  // The next Initialize finds that -1 differs from the real length and derives the counts again.
  state.FtueOriginalLevelsCountData.SetValue(-1);
  state.MainListLevelCompletedCountData.SetValue(0);
  state.MainListOriginalLevelsCountData.SetValue(-1);
  state.EndGameLevelCompletedCountData.SetValue(0);
  state.BiggestSizeData.SetValue(1);
  state.CurrentLevelIndexData.SetValue(0);
  // Records get new objects instead of being emptied, so a pointer fetched before this call may
  // lead to an old one; fetch it again.
  state.LiveOpsPersistedData.SetValue(State::New<game::LiveOpsPersistedData>());
  state.LevelChestRewardData.SetValue(State::New<ChestRewardPersistentData>());
  state.OffersServicePersistedData.SetValue(State::New<OffersServicePersistentData>());
  state.LevelsPersistentData.SetValue(State::New<game::LevelsPersistentData>());
  LevelRaceDataController(TimeServiceStaticProvider::TimeService()).ClearAll();
  state.PendingLevelRewardsData.SetValue("");
  // Raised last, so listeners that read the values here find them already erased.
  state.OnEraseAllData.Raise();
}

}  // namespace game

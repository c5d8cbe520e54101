#pragma once
#include <memory>

#include "engine/base/Event.h"
#include "game/system/ShellConfigs.h"

namespace game {
using namespace engine;

class LevelsService;
class LevelsPersistentData;
struct ChestRewardPersistentData;
struct LiveOpsPersistedData;
struct OffersServicePersistentData;

// The counters of the whole game, kept for ever, and the rules by which they move.
// Levels stand in three lists, laid end to end: first-time levels, the main list, and the end game, which repeats.
// Records are changed in place, then saved by their own operation.
struct GameData {
  static void Initialize();  // once, when the levels service is there
  static bool IsInitialized();

  static int CurrentLevelIndex();                                       // levels completed in the whole sequence
  static int GameCount();                                               // matches finished, whatever their result
  static int FTUEGameCount(), MainListGameCount(), EndGameCount();      // levels completed in each list
  static int FTUEOriginalLevelsCount(), MainListOriginalLevelsCount();  // the lists' lengths when these were last derived
  static int SessionCount(), SessionCountToday();
  static float BiggestSize();
  static bool IsFTUECompleted(), IsMainListCompleted();
  static std::shared_ptr<LiveOpsPersistedData> LiveOpsData();
  static std::shared_ptr<ChestRewardPersistentData> CurrentLevelChestRewardData();
  static std::shared_ptr<OffersServicePersistentData> OffersServiceData();
  static std::shared_ptr<LevelsPersistentData> LevelsData();

  static bool CalculateFTUECompleted();
  static int CalculateCurrentFTUEGamesPlayed(), CalculateCurrentMainListGamesPlayed(), CalculateCurrentEndGamesPlayed();
  static int FetchLevelCountForSystem(FTUEConfig::DisablableSystems);  // -1: it is held back by the first-time levels
  static int GetAppLaunchCount();
  static double GetSecondsSinceAppInstall();  // 0: not known
  static Ptr<game::LevelsService> LevelsService();

  static void IncrementSessionCount(), IncrementSessionCountToday();
  static void OnGameCompleted();
  static void StageCompleted();
  static void SetNewBiggestSize(float newSize);
  static const std::string& PendingLevelRewards();  // JSON; to be shown at home
  static void SetPendingLevelRewards(std::string rewards);
  static void ForceLiveOpsData(std::shared_ptr<LiveOpsPersistedData>);
  static bool IsLiveOpsEventSeen(const std::string& eventConfigEventId);
  static void MarkAllEventsAsUnseen(), ClearAllLiveEvents();
  static void UpdateLevelChestRewardData(int startValue, int newTarget, const std::string& newRewardJson, int chestIndex);
  static void UpdateOffersServiceData(), SaveLevelsData();

  // For developers. What is out of range is ignored.
  static void ForceLevel(int level), ForceFTUE(int value), ForceMainList(int value), ForceEndGameList(int value);
  static void EraseData();
  static Event<>& OnEraseAllData();  // whoever keeps progress of his own erases it, too
};

}  // namespace game

#pragma once
#include <set>
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "game/core/IService.h"
#include "game/levels/MapParameters.h"
#include "game/player/LevelsPersistentData.h"

namespace game {

class LevelConfig;
class LevelsRegistry;
class SignalService;
class StageData;
enum class LevelDifficulty;
struct LevelsAnalyticsConfig;
struct RequestUnlockableSkinsSignal;
struct StageProgressionLevelRegistryConfig;

// Knows all levels, and which one the next match plays.
// A level's index is its place in the whole sequence: first-time levels, main list, end game over and over.
class LevelsService : public Object, public virtual IService {
public:
  LevelsService(Ptr<SignalService>, Ptr<StageProgressionLevelRegistryConfig>, Ptr<LevelsAnalyticsConfig>);
  void Dispose() override;
  Event<> CurrentLevelChanged;  // handlers still see the old one

  Ref<LevelConfig> CurrentLevel() const;  // of the next or running match
  Ref<StageData> GetCurrentStage() const;
  int CurrentLevelIndex() const;  // -1: forced by the level tool
  LevelDifficulty CurrentDifficulty() const;
  MapParameters::Biome CurrentBiome() const;
  std::string StageName() const;     // for reports; empty without a level
  std::string GetStageName() const;  // the same, of the forced level if there is one
  bool InstantPlay() const;          // the level may start without the home screen
  bool IsCurrentLevelBonusLevel() const, IsCurrentLevelFTUE() const, CurrentLevelNeedsToFixMissingCollectedObjects() const;

  int FTUE_LevelsCount() const, MainList_LevelsCount() const;
  Ref<LevelsRegistry> MainListRegistry() const { return m_mainList.registry; }
  std::string FTUE_RegistryName() const, MainList_RegistryName() const, EndGame_RegistryName() const;
  bool IsLevelFTUE(Ref<LevelConfig>) const;
  Ref<LevelConfig> GetLevelData(int levelIndex) const;  // none, with a report: no list has it
  Duration GetLevelDuration(int levelIndex) const;

  void UpdateCurrentStage();  // chooses the current level anew
  void SetFallbacks(Ref<LevelsRegistry> ftue, Ref<LevelsRegistry> mainList, Ref<LevelsRegistry> gameLoop, Ref<LevelsRegistry> battleRoyale,
                    Ref<LevelsRegistry> speedRun);
  void SetLevel(Ref<LevelConfig> levelData, bool isForcedByLevelTool);
  void OnGameDestroy();
  bool IsForcedByLevelTool() const { return m_isForcedByLevelTool; }
  bool InstantPlayForcedDisabled() const { return m_instantPlayForcedDisabled; }
  void DEBUG_ForceDisableInstantPlay(bool disable) { m_instantPlayForcedDisabled = disable; }

  // The stored result, to be changed in place and set again; a level without one gets a new record.
  std::shared_ptr<LevelPersistentData> GetLevelPersistentData(int levelIndex) const;
  void SetLevelPersistentData(int levelIndex, std::shared_ptr<LevelPersistentData> levelData);

  const std::vector<float>& TrackGoalPercentageReached() const;
  int TrackGameSecondsData() const;
  void AddLevelParamsToTrackingParams(Json& props) const;
  void TrackAnalyticsStart() const;
  void SendLevelCompletedAnalytics(int levelIndex);
  void SendMatchCompletedAnalytics(int gameCount);

private:
  struct List {
    Ref<LevelsRegistry> registry, fallback;
    int Count() const;
    std::string Name() const;
  };
  Ref<LevelConfig> Take(const List&, int levelIndex) const;  // none: neither it nor the fallback has a stage
  void MakeCurrent(Ref<LevelConfig>);
  Ref<LevelConfig> ChooseByProgress() const;
  Ref<LevelConfig> WithBots(Ref<LevelConfig>, const List& modeList) const;
  void OnRequestUnlockableSkins(const RequestUnlockableSkinsSignal&);

  List m_ftue, m_mainList, m_endGame, m_battleRoyale, m_speedRun;
  mutable std::set<Ref<LevelConfig>> m_missing;  // levels without a stage that were reported
  Ref<LevelConfig> m_currentLevel, m_forcedByLevelToolLevelConfig;
  bool m_isForcedByLevelTool = false, m_instantPlayForcedDisabled = false;
  Ptr<SignalService> m_signalService;
  Ptr<StageProgressionLevelRegistryConfig> m_stageProgressionLevelRegistryConfig;
  Ptr<LevelsAnalyticsConfig> m_levelsAnalyticsConfig;
};

}  // namespace game

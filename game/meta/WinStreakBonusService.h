#pragma once
#include <algorithm>
#include <memory>

#include "engine/motion/Curve.h"
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/core/PersistentValue.h"
#include "game/meta/WinStreakBonusConfig.h"
#include "game/meta/WinStreakPowerUpData.h"

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

namespace game {

class LevelsService;
class SignalService;
struct AppExitWhilePlayingSagaMapSignal;
struct GameFinishedSignal;

struct WinStreakBonusPersistedData {
  int CurrentWinStreak = 0, MaxWinStreak = 0;
  bool IsTutorialCompleted = false;
  bool operator==(const WinStreakBonusPersistedData&) const = default;
  void Describe(Fields&);
};

class WinStreakBonusVisualSettings : public Asset {
public:
  struct StepSettings {
    Ref<Sprite> Icon;
    Ref<SceneObject> BagAnimationPrefab;
    void Describe(Fields&);
  };
  Curve PowerUpSpawnAnimationCurve, PowerUpScaleAnimationCurve;  // the height of its flight; how it grows
  float SpawnAnimationTime = 1;                                  // seconds
  float SpawnMinRadius = 3, SpawnMaxRadius = 6;
  std::vector<StepSettings> m_stepsSettings;
  const StepSettings* GetSettingsForStep(int stepIndex) const;  // the nearest one, with an error line; nullptr: there are none
  void Describe(Fields&) override;
};

// Levels won in a row bring power-ups into the next one. A loss ends the streak, and so does leaving the game in the middle of a level.
class WinStreakBonusService : public Object, public virtual IService {
public:
  WinStreakBonusService(Ptr<WinStreakBonusConfig>, std::vector<Ptr<WinStreakBonusStepConfig>>, Ptr<SignalService>, Ptr<LevelsService>,
                        Ref<WinStreakBonusVisualSettings>);
  void Dispose() override;
  const Ptr<WinStreakBonusConfig> Config;
  const std::vector<Ptr<WinStreakBonusStepConfig>> StepConfigs;
  const Ref<WinStreakBonusVisualSettings> VisualSettings;

  WinStreakBonusPersistedData& PersistedData() { return *m_persistentValue.Value(); }
  void SavePersistedData() { m_persistentValue.SetValueForced(m_persistentValue.Value()); }
  void ResetPersistedData() { m_persistentValue.Reset(); }

  bool IsActive() const { return Config->IsActive; }
  int StepsCount() const { return int(StepConfigs.size()); }
  int GetStepForWinStreak(int winStreak) const { return winStreak < 0 ? 0 : std::min(winStreak, StepsCount() - 1); }
  int CurrentStep() { return GetStepForWinStreak(PersistedData().CurrentWinStreak); }  // -1: there are no steps
  Ptr<WinStreakBonusStepConfig> CurrentStepConfig() { return StepsCount() ? GetConfigForStep(CurrentStep()) : nullptr; }
  Ptr<WinStreakBonusStepConfig> GetConfigForStep(int step) const;       // none, with an error line: there is no such step
  std::vector<BoosterReward> GetBoosterRewardsForStep(int step) const;  // the same
  std::vector<BoosterReward> GetBoosterRewardsForCurrentStep() { return GetBoosterRewardsForStep(CurrentStep()); }
  std::vector<WinStreakPowerUpData> GetActivePowerUps();  // for the match that begins; may be empty
  bool IsLocked() const;
  bool IsLockedAtLevel(int level) const { return level + 1 < Config->UnlockAtLevel; }  // level counts from 0

  void SetWinStreak(int newWinStreak);
  bool IsAtStake() { return IsActive() && !IsLocked() && CurrentStep() > 0; }  // a lost level would end it
  void ResetWinStreak() { SetWinStreak(0); }
  bool IsTutorialCompleted() { return PersistedData().IsTutorialCompleted; }
  void SetTutorialCompleted(bool completed);
  void OnGameFinished(const GameFinishedSignal& signal) { OnGameFinished(signal, false); }
  void OnGameFinished(const GameFinishedSignal&, bool ignoreLockConditions);

  void DEBUG_SimulateGameFinished(bool didWin);
  void DEBUG_SetWinStreak(int winStreak) { SetWinStreak(winStreak); }
  void DEBUG_ResetWinStreak() { SetWinStreak(0); }
  void DEBUG_SetMaxWinStreak(int maxWinStreak);
  void DEBUG_ResetMaxWinStreak() { DEBUG_SetMaxWinStreak(0); }

private:
  void OnGameFinishedSignal(const GameFinishedSignal& signal) { OnGameFinished(signal, false); }
  void OnAppExit(const AppExitWhilePlayingSagaMapSignal&) { SetWinStreak(0); }
  Ptr<SignalService> m_signalService;
  Ptr<LevelsService> m_levelsService;
  PersistentValue<std::shared_ptr<WinStreakBonusPersistedData>> m_persistentValue;
};

}  // namespace game

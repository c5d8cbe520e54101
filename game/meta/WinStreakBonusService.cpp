/*
 * Keeps the win streak and turns it into power-ups for a match. A GameFinishedSignal reaches
 * OnGameFinished, which raises or clears the streak through SetWinStreak, and that saves it.
 * GetActivePowerUps goes the other way: it takes the config of the current step and unfolds its
 * BoosterRewards, which ParseRewardsJson has read from RewardsJson. Both do nothing while the
 * feature is inactive, and the lock by level is asked for anew each time.
 */
#include "game/meta/WinStreakBonusService.h"

#include "engine/base/Json.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "game/core/LogChannels.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/levels/LevelsService.h"
#include "game/meta/BoostersService.h"
#include "game/player/GameData.h"

namespace game {

void WinStreakBonusStepConfig::ParseRewardsJson() {
  // Cleared first, so an empty or broken text leaves no rewards of an earlier parse.
  BoosterRewards.clear();
  if (RewardsJson.empty()) return;
  try {
    // Collected apart and moved over at the end: if the third item names an unknown booster, the
    // first two are dropped as well.
    std::vector<BoosterReward> rewards;
    for (const Json& item : ParseJson(RewardsJson)) {
      BoosterReward reward;
      for (const auto& [key, value] : item.items()) {
        // Keys match in any case, and unknown ones are passed over.
        const std::string name = ToLower(key);
        if (name == "boostertype") {
          // The type may be a name or a number, which is turned into text for TryParseEnum.
          if (!TryParseEnum(value.is_string() ? value.get<std::string>() : value.dump(), reward.BoosterType))
            throw Error("there is no booster " + value.dump());
        } else if (name == "amount") {
          reward.Amount = value.get<int>();
        } else if (name == "valueoverride") {
          reward.ValueOverride = value.get<float>();
        }
      }
      rewards.push_back(reward);
    }
    BoosterRewards = std::move(rewards);
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError("[Win Streak Bonus] Failed to parse rewards JSON: " + std::string(error.what()));
  }
}

void WinStreakBonusVisualSettings::StepSettings::Describe(Fields& f) { f(NAMED(Icon))(NAMED(BagAnimationPrefab)); }

void WinStreakBonusVisualSettings::Describe(Fields& f) {
  f(NAMED(PowerUpSpawnAnimationCurve))(NAMED(PowerUpScaleAnimationCurve))(NAMED(SpawnAnimationTime));
  f(NAMED(SpawnMinRadius))(NAMED(SpawnMaxRadius))(NAMED(m_stepsSettings));
}

const WinStreakBonusVisualSettings::StepSettings* WinStreakBonusVisualSettings::GetSettingsForStep(int stepIndex) const {
  if (m_stepsSettings.empty()) return nullptr;
  // With 4 settings, step 6 gives settings 3 and step -1 gives 0, both with an error in the log.
  const int nearest = std::clamp(stepIndex, 0, int(m_stepsSettings.size()) - 1);
  if (nearest != stepIndex)
    LogChannels::WinStreakBonus.LogError(Format("Invalid step index: {0}. Returning settings for nearest step ({1}).", stepIndex, nearest));
  return &m_stepsSettings[nearest];
}

// ---- The service

WinStreakBonusService::WinStreakBonusService(Ptr<WinStreakBonusConfig> config, std::vector<Ptr<WinStreakBonusStepConfig>> steps,
                                             Ptr<SignalService> signals, Ptr<LevelsService> levels,
                                             Ref<WinStreakBonusVisualSettings> visuals)
    : Config(std::move(config)),
      StepConfigs(std::move(steps)),
      VisualSettings(std::move(visuals)),
      m_signalService(std::move(signals)),
      m_levelsService(std::move(levels)),
      m_persistentValue("pv_win_streak_bonus_data", std::make_shared<WinStreakBonusPersistedData>(), ConflictResolution::Latest) {
  // Done before the handlers are added, so none of them meets a null value.
  if (!m_persistentValue.Value()) m_persistentValue.Reset();
  if (Config->IsActive && StepConfigs.empty()) LogChannels::WinStreakBonus.LogError("There are no steps");
  m_signalService->ObserveSignal<GameFinishedSignal>(this, &WinStreakBonusService::OnGameFinishedSignal);
  m_signalService->ObserveSignal<AppExitWhilePlayingSagaMapSignal>(this, &WinStreakBonusService::OnAppExit);
  GameData::OnEraseAllData().Add(this, &WinStreakBonusService::ResetPersistedData);
}

// Takes back the three registrations that the constructor made for this object.
void WinStreakBonusService::Dispose() {
  m_signalService->RemoveSignalObserver<AppExitWhilePlayingSagaMapSignal>(this, &WinStreakBonusService::OnAppExit);
  m_signalService->RemoveSignalObserver<GameFinishedSignal>(this, &WinStreakBonusService::OnGameFinishedSignal);
  GameData::OnEraseAllData().RemoveAll(this);
}

Ptr<WinStreakBonusStepConfig> WinStreakBonusService::GetConfigForStep(int step) const {
  if (step >= 0 && step < StepsCount()) return StepConfigs[step];
  LogChannels::WinStreakBonus.LogError(Format("Invalid step index: {0}. Must be between 0 and {1}.", step, StepsCount() - 1));
  return nullptr;
}

std::vector<BoosterReward> WinStreakBonusService::GetBoosterRewardsForStep(int step) const {
  const Ptr<WinStreakBonusStepConfig> config = GetConfigForStep(step);
  return config ? config->BoosterRewards : std::vector<BoosterReward>();
}

// Each unit of an amount becomes an entry of its own: 3 gives three equal ones. The clamp turns -2
// into none and 50 into 20. A booster without a power-up is logged and skipped, and the others
// still count.
std::vector<WinStreakPowerUpData> WinStreakBonusService::GetActivePowerUps() {
  std::vector<WinStreakPowerUpData> powerUps;
  const Ptr<WinStreakBonusStepConfig> step = CurrentStepConfig();
  if (!IsActive() || IsLocked() || !step) return powerUps;
  for (const BoosterReward& reward : step->BoosterRewards) {
    const PowerUpType type = BoostersService::GetPowerUpByBoosterType(reward.BoosterType);
    if (type == PowerUpType::None)
      LogChannels::RemoteConfig.LogError(
          Format("[BoostersController] Booster {0} does not have a corresponding power-up.", reward.BoosterType));
    else
      powerUps.insert(powerUps.end(), std::clamp(reward.Amount, 0, 20), {type, reward.ValueOverride});
  }
  return powerUps;
}

bool WinStreakBonusService::IsLocked() const { return IsLockedAtLevel(m_levelsService->CurrentLevelIndex()); }

// The record follows the streak only upwards: with a record of 5, a streak of 3 leaves it and 6
// raises it to 6. A negative streak becomes 0.
void WinStreakBonusService::SetWinStreak(int newWinStreak) {
  WinStreakBonusPersistedData& data = PersistedData();
  data.CurrentWinStreak = std::max(0, newWinStreak);
  data.MaxWinStreak = std::max(data.MaxWinStreak, data.CurrentWinStreak);
  SavePersistedData();
}

void WinStreakBonusService::SetTutorialCompleted(bool completed) {
  PersistedData().IsTutorialCompleted = completed;
  SavePersistedData();
}

// The level that was played is still the current one.
void WinStreakBonusService::OnGameFinished(const GameFinishedSignal& signal, bool ignoreLockConditions) {
  if (!IsActive() || signal.SpecialMode) return;
  // UnlockAtLevel counts from 1 and the index from 0: unlocking at 10 means index 9, so 8 is the
  // level before it. A win there sets InitialStep instead of adding 1, and it comes ahead of the
  // lock check so that it counts while the feature is still locked.
  if (signal.DidWin() && m_levelsService->CurrentLevelIndex() == Config->UnlockAtLevel - 2) return SetWinStreak(Config->InitialStep);
  if (!ignoreLockConditions && IsLocked()) return;
  SetWinStreak(signal.DidWin() ? PersistedData().CurrentWinStreak + 1 : 0);
}

// Takes the real path with the lock check skipped; an inactive feature still ignores it.
void WinStreakBonusService::DEBUG_SimulateGameFinished(bool didWin) {
  OnGameFinished({didWin ? EndGameResult::Success : EndGameResult::Timeout, false}, true);
}

// Writes the record directly, so unlike SetWinStreak it can lower it, even below the current
// streak.
void WinStreakBonusService::DEBUG_SetMaxWinStreak(int maxWinStreak) {
  PersistedData().MaxWinStreak = std::max(0, maxWinStreak);
  SavePersistedData();
}

void WinStreakBonusPersistedData::Describe(Fields& f) { f(NAMED(CurrentWinStreak))(NAMED(MaxWinStreak))(NAMED(IsTutorialCompleted)); }

}  // namespace game

#pragma once
#include "engine/base/Task.h"
#include "game/core/IService.h"
#include "game/levels/LevelGoalData.h"

namespace game {

class EndOfLevelMechanicService;
class GameHudService;
class GameSessionService;
class GoalReminderHUD;
class SignalService;
struct GameHudConfig;
struct GoalCompletedSignal;
struct GoalUpdatedSignal;
struct IEndofLevelMechanicHandler;

// Explains a kind of goal in the first match that has one, and reminds of it when there is no progress for a while.
class GoalReminderService : public Object, public virtual IService {
public:
  GoalReminderService(Ptr<GameHudConfig>, Ptr<GameHudService>, Ptr<GameSessionService>, Ptr<EndOfLevelMechanicService>, Ptr<SignalService>);
  void Dispose() override;
  bool IsEnabled() const;
  static bool DEBUG_IsGoalTypeTutorialCompleted(LevelGoalType type) { return Prefs::IsGoalTypeTutorialCompleted(type); }
  static void DEBUG_SetGoalTypeTutorialCompleted(LevelGoalType type, bool completed) {
    Prefs::SetGoalTypeTutorialCompleted(type, completed);
  }

private:
  struct Prefs {
    static bool IsGoalTypeTutorialCompleted(LevelGoalType);
    static void SetGoalTypeTutorialCompleted(LevelGoalType, bool completed);
  };
  struct TrackedGoal {
    Ref<ILevelGoalData> GoalData;
    bool IsCompleted = false;
  };
  void OnGameHudInstantiated() { InitializeHUD(); }
  void InitializeHUD();
  void Initialize(const std::vector<Ref<ILevelGoalData>>& goals);
  static std::vector<TrackedGoal> SelectGoalsToTrack(const std::vector<Ref<ILevelGoalData>>& goals);
  bool AreTrackedGoalsCompleted() const;
  void OnGameStarted();
  void OnGameTick(int secondsElapsed, int secondsRemaining);
  void OnGameEnded();
  void OnGoalUpdated(const GoalUpdatedSignal&);
  void OnGoalCompleted(const GoalCompletedSignal&);
  void OnEndOfLevelMechanicStarted(IEndofLevelMechanicHandler&);
  Task<> ExplainGoalAsync();
  Task<> ShowInactivityReminderAsync();
  Task<> ShowTowerGoalAsync(Ptr<IEndofLevelMechanicHandler>);

  Ptr<GameHudConfig> m_gameHudConfig;
  Ptr<GameHudService> m_gameHudService;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<EndOfLevelMechanicService> m_endOfLevelMechanicService;
  Ptr<SignalService> m_signalService;
  Ref<GoalReminderHUD> m_goalReminderHUD;
  std::vector<TrackedGoal> m_trackedGoals;
  LevelGoalType m_trackedGoalType = LevelGoalType::None;
  bool m_isTowerWanted = false;  // in place of the goals
  int m_secondsSinceLastSignificantProgress = 0;
  float m_goalProgressAtLastTimerReset = 0;
  CancelSource m_inactivityReminderCancellationTokenSource;
};

}  // namespace game

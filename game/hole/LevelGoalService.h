/*
 * Holds the handlers of the current match and answers questions about them as a group. Whoever
 * needs one kind of goal asks by enum value or by handler class, and the private half is driven by
 * two signals.
 */
#pragma once
#include "game/core/IService.h"
#include "game/hole/PercentGoalHandler.h"

namespace game {

struct GameStartedSignal;
struct GoalUpdatedSignal;

// Follows the goals of the running match and tells once when all are done.
class LevelGoalService : public Object, public virtual IService {
public:
  // Thresholds are fractions of the average progress, 0.5 for half, in any order.
  explicit LevelGoalService(std::vector<float> pendingGoalPercentageToTrack);
  void Dispose() override;
  // This is the live list, which a match start or Dispose empties.
  const std::vector<Ptr<IGoalHandler>>& GoalHandlers() const { return m_goalHandlers; }
  template <class T> std::vector<Ptr<T>> GetGoalHandlersByType() const {
    std::vector<Ptr<T>> handlers;
    // As<T> gives nothing for handlers of another class; the order of the goals is kept.
    for (const Ptr<IGoalHandler>& goal : m_goalHandlers)
      if (const Ptr<T> handler = goal.As<T>()) handlers.push_back(handler);
    return handlers;
  }
  bool AllGoalsFinished() const { return m_allGoalsFinished; }
  bool HasGoalType(LevelGoalType) const;
  bool IsPercentGoalActive() const { return HasGoalType(LevelGoalType::Percent); }
  Ptr<game::PercentGoalHandler> PercentGoalHandler() const;  // none: the level has no such goal
  bool SpawnablesCanBeStopped() const;
  float GetAverageGoalPercentage() const;  // a fraction
  void TrackGameStartAnalytics(Json& props) const, TrackGameFinishAnalytics(Json& props) const;
  void DebugForceAllGoalsCompleted();

private:
  void OnGameStarted(const GameStartedSignal&);
  void OnGoalUpdated(const GoalUpdatedSignal&);
  void TrackGoalPercentage();
  void CheckAllGoalsFinished();
  Ptr<IGoalHandler> CreateHandler(const ILevelGoalData&) const;
  std::vector<Ptr<IGoalHandler>> m_goalHandlers;
  Ptr<SignalService> m_signalService;
  // Ascending; the front is the next to report, and reported ones are removed.
  std::vector<float> m_pendingGoalPercentageToTrack;
  bool m_allGoalsFinished = false;
};

}  // namespace game

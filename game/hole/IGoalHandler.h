#pragma once
#include "engine/base/Fields.h"
#include "game/levels/LevelGoalData.h"

namespace game {

// A goal while the match runs. It is made before the player's hole is there: Referee::OnLocalPlayerSetup tells when it is.
struct IGoalHandler {
  virtual ~IGoalHandler() = default;
  virtual LevelGoalType GoalType() const = 0;
  virtual float CurrentValue() const = 0;
  virtual float TargetValue() const = 0;
  virtual float NormalizedProgress() const = 0;  // a fraction of the target
  virtual bool IsCompleted() const = 0;
  virtual bool SpawnablesCanBeStopped() const = 0;  // it no longer needs objects that are yet to appear
  virtual void ForceComplete() = 0;
  virtual Json GetGoalAnalyticsData() const = 0;
  virtual Json GetScoreAnalyticsData() const = 0;
  virtual void Dispose() = 0;
};

}  // namespace game

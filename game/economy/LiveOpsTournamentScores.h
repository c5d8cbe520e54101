#pragma once
#include <vector>

#include "engine/scene/PerRun.h"
#include "game/core/ResourceType.h"

namespace game {

// What rewards need of the daily tournaments.
struct ILiveOpsTournamentScores {
  virtual ~ILiveOpsTournamentScores() = default;
  virtual bool Enabled() const = 0;
  virtual std::vector<LiveOpsTournamentsResourceData> GetAllTempRewards() const = 0;  // collected in the running match
  virtual void UpdateEventScore(float multiplier, bool incrementalClaiming, bool save) = 0;
  virtual void ResetAllTempCounters() = 0;
  virtual void ApplyScoreReward(LiveOpsTournamentsResourceType, int amount) = 0;

  static inline PerRun<Ref<ILiveOpsTournamentScores>> Current;  // set by the scheduler
  static bool AreEnabled() { return *Current && (*Current)->Enabled(); }
};

}  // namespace game

#pragma once
#include "game/liveops/LiveEventConfig.h"

namespace game {

// One run of the escape: how many are left after each level, and what the survivors share.
struct HoleEscapeMilestone : BaseEventMilestone {
  std::vector<int> playerCountPerStage;  // from the start on
  Rewards sharedRewards;
  void Process(const BaseEventMilestoneMetadata&);
};

struct HoleEscapeLiveEventConfig : LiveEventConfig {
  static constexpr int LevelsToComplete = 7;
  int MaxPlayersToDisplay = 20;
  std::vector<HoleEscapeMilestone> HoleEscapeEventMilestones;  // derived; never empty in an event without Damage
  HoleEscapeLiveEventConfig();
  void Initialize() override;
  void Describe(Fields&) override;
};

}  // namespace game

#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "game/economy/Reward.h"
#include "game/liveops/LiveEventConfig.h"

namespace game {

enum class LiveEventState {
  Undefined = -1,
  Init,
  NotStarted,
  Locked,
  NotJoined,
  Running,
  Finished,
  WaitingAcknowledge,
  Cooldown,
  Deactivated
};

// What is stored of one event. It is changed in place.
struct LiveEventPersistedData {
  std::string Id;
  LiveEventState State = LiveEventState::Undefined;
  DateTime StartTime, CooldownStartTime, CollectRewardsLimitTime;  // the minimum: none
  std::vector<Ptr<IReward>> PendingRewards;                        // won, not yet claimed
  bool ArePendingRewardsGiven = false;                             // they came by themselves, and the player hasn't seen them yet
  std::vector<AcknowledgeType> PendingAcknowledges;                // what the player hasn't been told yet
  std::string UniqueId;                                            // of the iteration that was joined
  int Rank = 0;                                                    // the event's score
  int TimesJoined = 0, CurrentMilestoneIndex = 0;
  bool EventIterationJoined = false;
  void Describe(Fields&);
};

}  // namespace game

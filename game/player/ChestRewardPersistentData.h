#pragma once
#include <string>

#include "engine/base/Fields.h"

namespace game {
using namespace engine;

// How far the player is on the way to the present level chest. Both values are level numbers.
struct ChestRewardPersistentData {
  int StartValue = 0, Target = 0;  // no target: no chest is set yet
  int chestIndex = 0;              // counts on from the main chests into those of the end game
  bool IsClaimed = false;
  std::string Rewards;  // as reward text
  void SetNewTarget(int startValue, int newTarget, int index) {
    StartValue = startValue;
    Target = newTarget;
    chestIndex = index;
    IsClaimed = false;
  }
  bool operator==(const ChestRewardPersistentData& other) const {
    return StartValue == other.StartValue && Target == other.Target && IsClaimed == other.IsClaimed && Rewards == other.Rewards;
  }
  void Describe(Fields& f) { f(NAMED(StartValue))(NAMED(Target))(NAMED(chestIndex))(NAMED(IsClaimed))(NAMED(Rewards)); }
};

}  // namespace game

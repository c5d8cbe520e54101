#pragma once
#include "engine/scene/Component.h"

namespace samples {
using namespace engine;

// The rare moments of a match, each on a button: they come a few seconds after it has begun.
class HudSample : public Component {
public:
  void ShowKills(), ShowLastSeconds(), ShowHalfTime(), ShowLastHole(), ShowSpeedRun(), ShowChests(), ShowAttack(), ShowPlaces(),
      ShowGrowth();
  void ShowStars();  // grow with the hole, and each makes it grow
  void Describe(Fields&) override;
};

}  // namespace samples

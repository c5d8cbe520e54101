#pragma once
#include "engine/scene/Component.h"

namespace samples {
using namespace engine;

// The popups about boosters, energy and win streaks, each on a button.
class BoostersSample : public Component {
public:
  void ShowMore(), ShowNew(), ShowEnergy(), ShowLives(), ShowStreak(), ShowGift();
  void OnStarted() override;
  void Describe(Fields&) override;
};

}  // namespace samples

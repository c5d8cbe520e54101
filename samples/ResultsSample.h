#pragma once
#include "engine/scene/Component.h"

namespace samples {
using namespace engine;

// Every screen on which a match can end, each on a button.
class ResultsSample : public Component {
public:
  void ShowWon(), ShowStars(), ShowFailed(), ShowRetry(), ShowDeath(), ShowTimeUp(), ShowPlace(), ShowSpeedRun(), ShowEndGame();
  void OnStarted() override;
  void Describe(Fields&) override;
};

}  // namespace samples

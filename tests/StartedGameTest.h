#pragma once
#include <functional>

#include "tests/EngineTest.h"

namespace game {
using namespace engine;

// The whole game, started as for a player, on a Tuesday: at weekends events come in front.
class StartedGameTest : public EngineTest {
protected:
  StartedGameTest();
  ~StartedGameTest() override;
  void PassUntil(const std::function<bool()>& condition, float seconds = 25, int line = __builtin_LINE());  // fails when it takes longer
  void WaitForMatch();  // until the player's hole moves; nobody else plays
};

}  // namespace game

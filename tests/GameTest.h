#pragma once
#include "tests/EngineTest.h"

namespace game {
using namespace engine;

// The game's classes, and all channels open.
class GameTest : public EngineTest {
protected:
  GameTest();
};

}  // namespace game

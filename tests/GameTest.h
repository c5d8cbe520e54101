#pragma once
#include "tests/EngineTest.h"

namespace game {
using namespace engine;

class ServiceLocator;

// The game's classes, and all channels open.
class GameTest : public EngineTest {
protected:
  GameTest();
  static Ref<ServiceLocator> GlobalServices(), MatchServices();  // empty, for the test to fill
  // Takes back the error lines that begin so: a match on its own has no reports to send them to.
  void Ignore(std::string_view beginning) {
    std::erase_if(errors, [&](const std::string& line) { return line.starts_with(beginning); });
  }
};

}  // namespace game

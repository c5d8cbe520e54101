#pragma once
#include "engine/base/Routine.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

// Calls back again and again.
class ZorbelTimer : public Component {
public:
  void StartTimerTween(float duration, int loops, std::function<void()> onComplete, bool callImmediately = false);
  void ClearTimerTweens() { StopRoutines(*this); }
  static Routine StartTimer(float duration, int loops, std::function<void()> onComplete, bool callImmediately);  // loops -1: for ever
};

}  // namespace game

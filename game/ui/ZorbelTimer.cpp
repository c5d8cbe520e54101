/*
 * Calls a function after each delay, a set number of times or for ever. The routine belongs to the
 * component, so ClearTimerTweens can stop it.
 */
#include "game/ui/ZorbelTimer.h"

namespace game {

void ZorbelTimer::StartTimerTween(float duration, int loops, std::function<void()> onComplete, bool callImmediately) {
  Start(*this, StartTimer(duration, loops, std::move(onComplete), callImmediately));
}

Routine ZorbelTimer::StartTimer(float duration, int loops, std::function<void()> onComplete, bool callImmediately) {
  if (!onComplete) co_return;
  // This call isn't counted: with 3 loops the function runs 4 times, with 0 loops once.
  if (callImmediately) onComplete();
  for (int i = 0; loops == -1 || i < loops; ++i) {
    co_await Delay(duration);
    onComplete();
  }
}

}  // namespace game

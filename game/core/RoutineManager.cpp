/*
 * Runs routines on a shared host object that is made on first use. Delayed starts and stops are
 * themselves routines on that host, so they wait in real time and are lost if it goes away first.
 */
#include "game/core/RoutineManager.h"

#include "engine/scene/PerRun.h"
#include "engine/scene/SceneObject.h"

namespace game {

Ref<RoutineManager> RoutineManager::Instance() {
  static auto& s_instance = *new PerRun<Ref<RoutineManager>>;
  // The reference is tested on every call, so a host that is gone gets replaced.
  if (!*s_instance) *s_instance = SceneObject::Make("[RoutineManager]")->Add<RoutineManager>();
  return *s_instance;
}

// The work is taken by value because the coroutine outlives the call that started it; a reference
// would dangle after the wait.
static Routine After(float delay, std::function<void()> work) {
  co_await Delay(delay, Clock::Unscaled);
  work();
}

Routine RoutineManager::StartExternalRoutine(Routine routine) { return Start(*Instance(), std::move(routine)); }

void RoutineManager::StartExternalRoutineDelayed(Routine routine, float delay) {
  StartExternalRoutine(After(delay, [routine] { StartExternalRoutine(routine); }));
}

void RoutineManager::StopExternalRoutine(Routine routine) { routine.Stop(); }

void RoutineManager::StopExternalRoutineDelayed(Routine routine, float delay) {
  // Captures a copy of the handle, which has to stand for the same running routine for the stop to
  // reach it.
  StartExternalRoutine(After(delay, [routine] { StopExternalRoutine(routine); }));
}

}  // namespace game

#pragma once
#include "engine/base/Routine.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

// Runs routines for code that is no component, on a host that ends with the active scene.
class RoutineManager : public Component {
public:
  static Ref<RoutineManager> Instance();
  static Routine StartExternalRoutine(Routine);
  static void StartExternalRoutineDelayed(Routine, float delay);  // in real seconds
  static void StopExternalRoutine(Routine);
  static void StopExternalRoutineDelayed(Routine, float delay);
};

}  // namespace game

#pragma once
#include "engine/base/Routine.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Reports a player who stays in a scene for long.
class SceneTimeLimitTracker : public Component {
public:
  float sceneTimeLimitInSeconds = 15;  // of game time
  void Describe(Fields& fields) override { fields(NAMED(sceneTimeLimitInSeconds)); }

private:
  void OnStarted() override;
  Routine Track();
};

}  // namespace game

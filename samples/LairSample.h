#pragma once
#include "engine/scene/SceneObject.h"

namespace samples {
using namespace engine;

// Goes home as after a won match, with a well-filled lair: ./run --scene samples/Lair --remote tests/remote-all
class LairSample : public Component {
public:
  void Describe(Fields&) override {}

private:
  void OnStarted() override;
};

}  // namespace samples

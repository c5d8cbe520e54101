#pragma once
#include "engine/scene/SceneObject.h"

namespace samples {
using namespace engine;

// Moves its legs as fast as it goes along its path.
class Walker : public Component {
public:
  void OnCreated() override;
};

}  // namespace samples

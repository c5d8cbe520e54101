#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class Billboard : public Component {  // turns to the camera
  void OnFrame() override;
};

class LookAt : public Component {  // turns to its target
public:
  void Describe(Fields& fields) override { fields(NAMED(target)); }

private:
  void OnFrame() override;
  Ref<Transform> target;
};

}  // namespace game

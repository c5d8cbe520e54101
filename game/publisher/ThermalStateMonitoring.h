#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

struct ThermalState {  // how hot the device is
  enum class State { Nominal, Fair, Serious, Critical };
};

// For devices that tell it. This computer doesn't, so nothing happens here.
class ThermalStateMonitoring : public Component {
public:
  void Describe(Fields& f) override { f(NAMED(m_CheckInterval)); }

private:
  float m_CheckInterval = 0.5f;  // seconds
};

}  // namespace game

#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/physics/PhysicsMaterial.h"

namespace game {
using namespace engine;

// What the bodies of falling objects weigh and how they are slowed, by the level that a hole needs for them.
class FallingObjectsOverridesConfig : public Asset {
public:
  struct Overrides {
    float Mass = 1, AngularDrag = 0.05f, Drag = 0;
    void Describe(Fields&);
  };
  OrderedMap<int, Overrides> m_fallingObjectsOverridesDict;
  void Describe(Fields&) override;
};

// The physics of all holes. Remote values are written into it for the rest of the run.
class HolePhysicsRevampConfig : public Asset {
public:
  float HoleMass = 100, PlayerHoleBaseSpeed = 10, BotHoleBaseSpeed = 10;
  Ref<PhysicsMaterial> HoleInsideMaterial, HolefloorMaterial, MovablesPhysicMaterial;
  bool FallingObjectOverridesEnabled = true;
  Ref<game::FallingObjectsOverridesConfig> FallingObjectsOverridesConfig;
  float CountFallingObjectAsEatWorldThresholdY = -3;  // the top of what is eaten lies below this
  void SetEatDelay(float height) { CountFallingObjectAsEatWorldThresholdY = height; }
  void SetFallingObjectOverridesEnabled(bool enabled) { FallingObjectOverridesEnabled = enabled; }
  void Describe(Fields&) override;
};

}  // namespace game

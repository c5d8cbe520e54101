#pragma once
#include <map>
#include <string>

#include "engine/physics/PhysicsMaterial.h"
#include "game/core/SerializableDictionary.h"

namespace game {
using namespace engine;

struct PhysicMaterialData {
  float DynamicFriction = 0, StaticFriction = 0, Bounciness = 0;
  Combine FrictionCombine = Combine::Average, BounceCombine = Combine::Average;
  void ApplyToPhysicMaterial(Ref<PhysicsMaterial>) const;
  void Describe(Fields&);
};

struct FallingObjectOverride {
  float Mass = 0, AngularDrag = 0, Drag = 0;
  void Describe(Fields&);
};

// How bodies of each size behave, by the level that a hole needs for them.
class FallingObjectsOverridesConfig : public Asset {
public:
  SerializableDictionary<int, FallingObjectOverride> m_fallingObjectsOverridesDict;
  void Describe(Fields& fields) override { fields(NAMED(m_fallingObjectsOverridesDict)); }
};

// Remote configuration of a match's physics. The fields' names are its keys; three of them hold JSON.
struct GamePhysicsConfig : Object {
  static constexpr float MinEatDelay = -20, MaxEatDelay = -3;
  float Gravity = -80;
  float EatDelay = -5;  // a height: what is below it counts as eaten
  bool FallingObjectsOverridesEnabled = true;
  std::string InnerHolePhysicMaterial, FloorHolePhysicMaterial, FallingObjectsOverridesConfig;
  PhysicMaterialData ParsedInnerHolePhysicMaterial, ParsedFloorHolePhysicMaterial;
  std::map<int, FallingObjectOverride> ParsedFallingObjectsOverridesDict;

  GamePhysicsConfig();
  void Initialize();  // once its values have come
  void ApplyRemoteConfigToDictionary(SerializableDictionary<int, FallingObjectOverride>&) const;
  void Describe(Fields&) override;
};

struct FallingObjectsKinematicConfig : Object {  // what sleeps for long leaves the simulation
  bool IsActive = false;
  std::string MapId = "City";
  float SecondsSleepingToBecomeKinematic = 5, SecondsFrequencyToCheckSleeping = 0.16f;
  void Describe(Fields&) override;
};

}  // namespace game

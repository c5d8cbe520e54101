#pragma once
#include <map>
#include <string>

#include "engine/physics/PhysicsMaterial.h"
#include "game/hole/HolePhysicsRevampConfig.h"

namespace game {
using namespace engine;

struct PhysicMaterialData {
  float DynamicFriction = 0, StaticFriction = 0, Bounciness = 0;
  Combine FrictionCombine = Combine::Average, BounceCombine = Combine::Average;
  void ApplyToPhysicMaterial(Ref<PhysicsMaterial>) const;
  void Describe(Fields&);
};

struct FallingObjectOverride {
  int SizeRequired = 0;
  game::FallingObjectsOverridesConfig::Overrides Values;
  void Describe(Fields&);
};

// Remote configuration of a match's physics. The fields' names are its keys; three of them hold JSON.
struct GamePhysicsConfig : Object {
  static constexpr float MinEatDelay = -20, MaxEatDelay = -3;
  float Gravity = -80;
  float EatDelay = -5;  // a height: what is below it counts as eaten
  bool FallingObjectsOverridesEnabled = true;
  std::string InnerHolePhysicMaterial, FloorHolePhysicMaterial, FallingObjectsOverridesConfig;
  PhysicMaterialData ParsedInnerHolePhysicMaterial, ParsedFloorHolePhysicMaterial;
  OrderedMap<int, game::FallingObjectsOverridesConfig::Overrides> ParsedFallingObjectsOverridesDict;

  GamePhysicsConfig();
  void Initialize();  // once its values have come
  void Describe(Fields&) override;
};

struct FallingObjectsKinematicConfig : Object {  // what sleeps for long leaves the simulation
  bool IsActive = false;
  std::string MapId = "City";
  float SecondsSleepingToBecomeKinematic = 5, SecondsFrequencyToCheckSleeping = 0.16f;
  void Describe(Fields&) override;
};

}  // namespace game

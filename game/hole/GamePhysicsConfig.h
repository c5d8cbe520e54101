#pragma once
#include <string>

#include "engine/physics/PhysicsMaterial.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct PhysicMaterialData {
  float DynamicFriction = 0, StaticFriction = 0, Bounciness = 0;
  Combine FrictionCombine = Combine::Average, BounceCombine = Combine::Average;
  void ApplyToPhysicMaterial(Ref<PhysicsMaterial>) const;
  void Describe(Fields&);
};

// Remote configuration of a match's physics. The fields' names are its keys; three of them hold JSON.
struct GamePhysicsConfig : RemoteConfig {
  static constexpr float MinEatDelay = -20, MaxEatDelay = -3;
  float Gravity = -80;
  float EatDelay = -5;  // a height: what is below it counts as eaten
  bool FallingObjectsOverridesEnabled = true;
  std::string InnerHolePhysicMaterial =
      R"({"DynamicFriction":0.45,"StaticFriction":0.4,"Bounciness":0,"FrictionCombine":1,"BounceCombine":0})";
  std::string FloorHolePhysicMaterial =
      R"({"DynamicFriction":0.6,"StaticFriction":0.6,"Bounciness":0,"FrictionCombine":0,"BounceCombine":0})";
  std::string FallingObjectsOverridesConfig = DefaultOverrides();
  PhysicMaterialData ParsedInnerHolePhysicMaterial, ParsedFloorHolePhysicMaterial;
  OrderedMap<int, game::FallingObjectsOverridesConfig::Overrides> ParsedFallingObjectsOverridesDict;

  void Initialize() override;
  void Describe(Fields&) override;

private:
  static std::string DefaultOverrides();
};

}  // namespace game

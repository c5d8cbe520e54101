/*
 * Turns the remote texts into values that the physics can use. Initialize parses the three JSON
 * fields and fills the Parsed fields, which stay at their defaults until then. A text that fails
 * is logged and gives a neutral material or an empty table, so a bad one doesn't stop the others.
 * The built-in defaults are JSON too and take the same path.
 */
#include "game/hole/GamePhysicsConfig.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"

namespace game {

namespace {
struct Row : FallingObjectsOverridesConfig::Overrides {
  int SizeRequired = 0;
  void Describe(Fields& fields) {
    fields(NAMED(SizeRequired));
    Overrides::Describe(fields);
  }
};

// Fills record from a remote text. A text that isn't an object, or is damaged, leaves it as it is.
template <class T> bool Parse(const std::string& text, const std::string& what, T& record) {
  try {
    const Json json = ParseJson(text);
    // Thrown so that a JSON null is logged and refused like broken text.
    if (json.is_null()) throw Error("it is empty");
    FromJson(json, record);
    return true;
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError(" Failed to parse " + what + " JSON: " + error.what());
    return false;
  }
}

PhysicMaterialData ParseMaterial(const std::string& text, const char* label) {
  PhysicMaterialData material;
  if (!Parse(text, std::string(label) + " Physic Material", material)) return {};
  // Keeps the number within 0 to 3: a 7 becomes 3, a -1 becomes 0.
  material.FrictionCombine = Combine(std::clamp(int(material.FrictionCombine), 0, 3));
  material.BounceCombine = Combine(std::clamp(int(material.BounceCombine), 0, 3));
  return material;
}

bool IsUsable(const Row& row) {  // a body without mass would stand still
  // A drag that is NaN fails too, since comparing it with 0 gives false.
  return std::isfinite(row.Mass) && row.Mass > 0 && row.AngularDrag >= 0 && row.Drag >= 0;
}
}  // namespace

void PhysicMaterialData::ApplyToPhysicMaterial(Ref<PhysicsMaterial> material) const {
  if (!material) return;
  material->dynamicFriction = DynamicFriction;
  material->staticFriction = StaticFriction;
  material->bounciness = Bounciness;
  material->frictionCombine = FrictionCombine;
  material->bounceCombine = BounceCombine;
}

void GamePhysicsConfig::Initialize() {
  ParsedInnerHolePhysicMaterial = ParseMaterial(InnerHolePhysicMaterial, "Inner Hole");
  ParsedFloorHolePhysicMaterial = ParseMaterial(FloorHolePhysicMaterial, "Floor Hole");
  ParsedFallingObjectsOverridesDict.Clear();
  // Of two usable rows with the same SizeRequired the later one wins.
  std::vector<Row> rows;
  if (Parse(FallingObjectsOverridesConfig, "Falling Objects Overrides", rows))
    for (const Row& row : rows)
      if (IsUsable(row)) ParsedFallingObjectsOverridesDict[row.SizeRequired] = row;
  // -1 becomes -3 and -50 becomes -20; NaN or infinity gives -5.
  EatDelay = std::isfinite(EatDelay) ? std::clamp(EatDelay, MinEatDelay, MaxEatDelay) : -5;
}

std::string GamePhysicsConfig::DefaultOverrides() {
  static constexpr float s_masses[] = {3, 6, 15, 20, 30, 40, 60, 90, 120, 150};
  Json rows = Json::array();
  for (int size = 1; size <= 20; ++size) {
    // Size 10 takes the table's last value, 150; from 11 on the mass is computed, so 11 gets 160
    // and 20 gets 250.
    const float mass = size <= 10 ? s_masses[size - 1] : 50.f + 10 * size;
    const float angularDrag = size <= 2 ? 0.05f : size <= 10 ? 2 : 4;
    const float drag = size <= 2 ? 2 : size <= 4 ? 0.05f : size <= 10 ? 0 : 0.1f;
    // The keys have to match the field names of Row, which reads them back.
    rows.push_back({{"SizeRequired", size}, {"Mass", mass}, {"AngularDrag", angularDrag}, {"Drag", drag}});
  }
  return JsonText(rows);
}

void PhysicMaterialData::Describe(Fields& fields) {
  fields(NAMED(DynamicFriction))(NAMED(StaticFriction))(NAMED(Bounciness))(NAMED(FrictionCombine))(NAMED(BounceCombine));
}

void GamePhysicsConfig::Describe(Fields& fields) {
  // The Parsed fields are left out, as Initialize derives them.
  fields(NAMED(Gravity))(NAMED(EatDelay))(NAMED(FallingObjectsOverridesEnabled))(NAMED(InnerHolePhysicMaterial));
  fields(NAMED(FloorHolePhysicMaterial))(NAMED(FallingObjectsOverridesConfig));
}

}  // namespace game

#pragma once
#include "engine/scene/SceneObject.h"
#include "game/meta/LootLairSettings.h"

namespace game {

struct LootLairPremadePileFallingObjectsInfo {
  MapParameters::Biome mapType = MapParameters::Biome::None;
  float weight = 1;
};

// A heap with places on it for things of the worlds that the player knows.
class LootLairPremadePile : public Component {
public:
  static constexpr const char* LOOT_LAIR_PREMADE_PILE_TAG = "LootLairPremadePile";                     // of its colliders
  int FillSlots(const std::vector<LootLairPremadePileFallingObjectsInfo>&, float percentSlotsToFill);  // how many were placed
  void Describe(Fields&) override;

private:
  void CreateOrClearPileFallingObjects();
  void InstantiateObjectOnPile(const Ref<LootLairFallingObject>&, const Ref<Transform>& slot);
  Ref<LootLairSettings> m_lootLairSettings;
  Ref<Transform> m_slotsParent;
  std::vector<Ref<Transform>> m_slots;
  std::vector<Ref<SceneObject>> m_pileFallingObjects;
};

Quat RandomRotation();  // all are equally likely

}  // namespace game

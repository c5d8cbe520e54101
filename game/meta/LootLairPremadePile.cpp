/*
 * Fills a pile's slots with randomly drawn objects that stay where they are put. FillSlots
 * destroys what an earlier call placed, shuffles a copy of the slots and makes two weighted draws
 * for each slot it takes: a biome from the given infos, then an object from that biome's category
 * in the settings. InstantiateObjectOnPile records the new object in m_pileFallingObjects, which
 * serves both as the list to destroy next time and as the source of the returned count.
 */
#include "game/meta/LootLairPremadePile.h"

#include <cmath>

#include "engine/base/Random.h"
#include "engine/physics/RigidBody.h"
#include "game/core/CollectionExtensions.h"
#include "game/meta/LootLairFallingObject.h"

namespace game {

// The square roots keep the quaternion at unit length: the squares of its four parts add up to (1
// - share) + share = 1.
Quat RandomRotation() {
  constexpr float Turn = 6.2831853f;
  const float share = Random::Range(0.f, 1.f), a = Random::Range(0.f, Turn), b = Random::Range(0.f, Turn);
  const float near = std::sqrt(1 - share), far = std::sqrt(share);
  return Quat(far * std::cos(b), near * std::sin(a), near * std::cos(a), far * std::sin(b));
}

void LootLairPremadePile::Describe(Fields& f) { f(NAMED(m_lootLairSettings))(NAMED(m_slotsParent))(NAMED(m_slots)); }

void LootLairPremadePile::CreateOrClearPileFallingObjects() {
  for (const Ref<SceneObject>& thing : m_pileFallingObjects)
    if (thing) Destroy(thing);
  m_pileFallingObjects.clear();
}

int LootLairPremadePile::FillSlots(const std::vector<LootLairPremadePileFallingObjectsInfo>& infos, float percentSlotsToFill) {
  CreateOrClearPileFallingObjects();
  // Written as a negated test so that NaN is turned away too. The old pile is already gone here,
  // so empty infos or a zero share leave the pile bare.
  if (infos.empty() || !(percentSlotsToFill > 0)) return 0;
  std::vector<MapParameters::Biome> biomes;
  LootLairChances chances;
  float total = 0;
  for (const LootLairPremadePileFallingObjectsInfo& info : infos) {
    biomes.push_back(info.mapType);
    // Weights 1 and 3 give the ranges 0 to 1 and 1 to 4 with a total of 4, so a draw of 2.5 picks
    // the second biome.
    chances.emplace_back(total, total + info.weight);
    total += info.weight;
  }
  // Shuffled as a copy, so m_slots keeps its own order.
  std::vector<Ref<Transform>> slots = m_slots;
  ListExtensions::Shuffle(slots);
  // Half of 5 slots is 2.5 and fills 2, half of 7 is 3.5 and fills 4. The cap at 1 keeps slots[i]
  // below within the list.
  const int count = int(std::nearbyint(std::min(percentSlotsToFill, 1.f) * slots.size()));  // halves: to the even one
  for (int i = 0; i < count; ++i) {
    const MapParameters::Biome biome =
        LootLairUtils<MapParameters::Biome>::GetItemFromRandomChance(biomes, chances, Random::Range(0.f, total));
    const LootLairFallingObjectCategory* category = m_lootLairSettings->fallingObjectsCategories.Find(biome);
    // The slot stays empty then and no other is tried, so fewer objects than count may be placed.
    if (!category) continue;
    if (const Ref<LootLairFallingObject> thing = category->Draw(Random::Range(0.f, category->totalWeight)))
      InstantiateObjectOnPile(thing, slots[i]);
  }
  return int(m_pileFallingObjects.size());
}

void LootLairPremadePile::InstantiateObjectOnPile(const Ref<LootLairFallingObject>& thing, const Ref<Transform>& slot) {
  // It never moves, so what moves it isn't copied at all.
  const auto staysPut = [](const Component& part) {
    return !dynamic_cast<const LootLairFallingObject*>(&part) && !dynamic_cast<const RigidBody*>(&part);
  };
  m_pileFallingObjects.push_back(
      Instantiate(thing->object, {.parent = slot, .position = slot->Position(), .rotation = RandomRotation(), .only = staysPut}));
}

}  // namespace game

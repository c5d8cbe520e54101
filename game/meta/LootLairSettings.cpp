/*
 * Lists the fields of the lair's settings for reading and writing, and prepares their weighted
 * lists for drawing. SumUp does this for falling objects and particles alike. Totals and ranges
 * aren't among the listed fields but follow from the weights, so whoever changes a weight in code
 * must call Refresh before the next draw.
 */
#include "game/meta/LootLairSettings.h"

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/meta/LootLairFallingObject.h"
#include "game/meta/LootLairPremadePile.h"

namespace game {

// Lays the weights end to end: 1, 2 and 1 become 0 to 1, 1 to 3 and 3 to 4, and 4 is returned.
// Clearing first lets it run again on the same list; an empty list gives 0.
template <class T> static float SumUp(const std::vector<T>& weighted, LootLairChances& chances) {
  float sum = 0;
  chances.clear();
  for (const T& one : weighted) {
    chances.emplace_back(sum, sum + one.weight);
    sum += one.weight;
  }
  return sum;
}

void LootLairWeightFallingObject::Describe(Fields& f) { f(NAMED(weight))(NAMED(fallingObject)); }

void LootLairFallingObjectCategory::Refresh() { totalWeight = SumUp(fallingObjects, chances); }
void LootLairFallingObjectCategory::Describe(Fields& f) {
  f(NAMED(fallingObjects));
  // Has to follow the line above, which brings in the weights that Refresh adds up.
  if (f.IsReading()) Refresh();
}
// Expects a value from 0 to totalWeight. Outside that range, or with an empty list, it returns an
// empty reference, which callers must check as FillSlots does.
Ref<LootLairFallingObject> LootLairFallingObjectCategory::Draw(float randomValue) const {
  return LootLairUtils<LootLairWeightFallingObject>::GetItemFromRandomChance(fallingObjects, chances, randomValue).fallingObject;
}

void LootLairParticleTypeInfo::Refresh() { totalWeight = SumUp(particles, particleChances); }
void LootLairParticleTypeInfo::Describe(Fields& f) {
  f(NAMED(particles));
  if (f.IsReading()) Refresh();
}

void LootLairProgression::LootLairChunkParameters::Describe(Fields& f) { f(NAMED(MeshIndex))(NAMED(SlotsFillProgress)); }

int LootLairProgression::chunkProgressionStepsForChunk(int chunkIndex) const {
  // An undefined chunk is logged and counts as one step, so the caller still gets a usable number.
  if (const int* steps = m_chunkProgressionStepsForEachChunk.Find(chunkIndex)) return *steps;
  LogChannels::LootLair.LogError(Format("Chunk progression steps not defined for chunk {0}", chunkIndex));
  return 1;
}

void LootLairProgression::Describe(Fields& f) {
  f(NAMED(m_totalChunks))(NAMED(m_chunkProgressionStepsForEachChunk))(NAMED(m_chunkParamsByCompletedLevels));
}

void LootLairSettings::Describe(Fields& f) {
  f(NAMED(lootLairSceneAssetReference))(NAMED(radiusNoisePosition))(NAMED(gravityScale));
  f(NAMED(dropDelayDefaultFlowMilliseconds))(NAMED(finalWaitTimeDefaultFlowMilliseconds));
  f(NAMED(dropDelayFullScreenFirstFlowMilliseconds))(NAMED(finalWaitTimeFullScreenFirstFlowMilliseconds));
  f(NAMED(totalFallingObjectsToSpawn))(NAMED(fallingObjectsCategories))(NAMED(particlesByType))(NAMED(premadePiles));
  f(NAMED(lootLairProgression));
}

void LootLairConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(Flow)); }

void LootLairWeightParticle::Describe(Fields& f) { f(NAMED(weight))(NAMED(particle)); }

}  // namespace game

/*
 * Holds the data that shapes the lair: a remote switch, weighted lists to draw from, the growth of
 * the pile and the timing of the drop. LootLairConfig decides whether the lair is on and which
 * flow it takes, while LootLairSettings gathers the content and refers to a separate
 * LootLairProgression. Draws go through LootLairUtils, which pairs items and ranges by index, so
 * the two lists must be built together.
 */
#pragma once
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/MapParameters.h"
#include "game/system/AddressablesService.h"
#include "game/system/RemoteConfig.h"

namespace game {

// Declared only, since this header just refers to them. LootLairPremadePile.h includes this one,
// so including it here would make a circle.
class LootLairFallingObject;
class LootLairPremadePile;

struct LootLairConfig : RemoteConfig {
  enum class LootLairFlow { Default, FullScreenFirst };  // the latter hides the home's buttons until all has dropped
  bool IsActive = false;
  LootLairFlow Flow = LootLairFlow::Default;
  void Describe(Fields&) override;
};

enum class LootLairParticleType { Undefined, CollideWithPile, ImpactWithOtherObject };

// The range of each weight in a draw from 0 to their sum.
using LootLairChances = std::vector<std::pair<float, float>>;

template <class T> struct LootLairUtils {
  static T GetItemFromRandomChance(const std::vector<T>& items, const LootLairChances& chances, float randomValue) {
    // Both ends of a range belong to it and the first match wins: with 0 to 1 and 1 to 4, a draw
    // of 1 gives the first item, and the full sum of 4 still finds the last.
    for (size_t i = 0; i < items.size() && i < chances.size(); ++i)
      if (chances[i].first <= randomValue && randomValue <= chances[i].second) return items[i];
    return T();
  }
};

struct LootLairWeightFallingObject {
  // Counts only relative to the others in its list: 3 beside a single 1 is drawn three times out
  // of four.
  float weight = 1;
  Ref<LootLairFallingObject> fallingObject;
  void Describe(Fields& f);
};

struct LootLairFallingObjectCategory {
  std::vector<LootLairWeightFallingObject> fallingObjects;
  // Refresh derives this and the ranges from the weights; chances[i] belongs to fallingObjects[i].
  float totalWeight = 0;
  LootLairChances chances;
  void Refresh();
  void Describe(Fields&);
  Ref<LootLairFallingObject> Draw(float randomValue) const;
};

struct LootLairWeightParticle {
  float weight = 1;
  Ref<SceneObject> particle;
  void Describe(Fields&);
};

struct LootLairParticleTypeInfo {
  std::vector<LootLairWeightParticle> particles;
  // Follows from the particles' weights in the same way and is out of date until Refresh has run.
  float totalWeight = 0;
  LootLairChances particleChances;
  void Refresh();
  void Describe(Fields&);
};

using LootLairFallingObjectsSourceDictionary = SerializableDictionary<MapParameters::Biome, LootLairFallingObjectCategory>;
using LootLairParticlesSourceDictionary = SerializableDictionary<LootLairParticleType, LootLairParticleTypeInfo>;

// Which pile stands there after how many won levels, and how full it is.
class LootLairProgression : public Asset {
public:
  struct LootLairChunkParameters {
    int MeshIndex = 0;
    // A fraction from 0 to 1, unlike the debug override, which is a percentage.
    float SlotsFillProgress = 0;
    void Describe(Fields&);
  };
  struct Steps : SerializableDictionary<int, int> {
    std::string KeysLabel() const override { return "Chunk"; }
    std::string ValuesLabel() const override { return "Progression Steps"; }
  };
  // The lookup caps its key at the number of entries less one. With keys 0, 1 and 3 that cap is 2,
  // so key 2 would be missing and key 3 never reached.
  struct Chunks : SerializableDictionary<int, LootLairChunkParameters> {  // keys from 0, without gaps
    std::string KeysLabel() const override { return "Levels Completed"; }
    std::string ValuesLabel() const override { return "Chunk Parameters"; }
  };
  const Chunks& ChunkParamsByCompletedLevels() const { return m_chunkParamsByCompletedLevels; }
  int chunkProgressionStepsForChunk(int chunkIndex) const;
  void Describe(Fields&) override;

private:
  int m_totalChunks = 0;
  Steps m_chunkProgressionStepsForEachChunk;
  Chunks m_chunkParamsByCompletedLevels;
};

class LootLairSettings : public Asset {
public:
  SceneAssetReference lootLairSceneAssetReference;
  float radiusNoisePosition = 0.5f, gravityScale = 0.5f;
  // The drop delay is shared out over all objects of a drop, so more objects fall faster rather
  // than for longer. The final wait comes once, after the last of them.
  int dropDelayDefaultFlowMilliseconds = 2000, finalWaitTimeDefaultFlowMilliseconds = 2000;
  int dropDelayFullScreenFirstFlowMilliseconds = 4000, finalWaitTimeFullScreenFirstFlowMilliseconds = 3000;
  int totalFallingObjectsToSpawn = 20;
  LootLairFallingObjectsSourceDictionary fallingObjectsCategories;  // None: what drops in every world
  LootLairParticlesSourceDictionary particlesByType;
  std::vector<Ref<LootLairPremadePile>> premadePiles;
  Ref<LootLairProgression> lootLairProgression;
  void Describe(Fields&) override;
};

}  // namespace game

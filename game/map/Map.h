#pragma once
#include "engine/physics/TriggerListener.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class FallingObject;

class MapSpawnPoint : public Component {  // one group of places where holes begin
public:
  std::vector<Ref<Transform>> points;
  void Describe(Fields&) override;
};

// The root of a map's scene: where it ends, and where holes begin.
class Map : public Component {
public:
  struct BreakableMapEntry {
    Ref<SceneObject> OriginalPrefab;
    std::vector<Ref<FallingObject>> SceneInstances;
    void Describe(Fields&);
  };
  Bounds m_Bounds;  // as authored
  std::vector<Ref<MapSpawnPoint>> spawnPoints;
  const Bounds& WorldBounds() const { return m_Bounds; }
  Bounds GetLocalBounds() const;  // turned with the map
  void Rotate(float degrees);
  const std::vector<Ref<Transform>>& GetSpawnPoints(int spawnIndex) const;  // of that group, counted round; empty: the map has none
  void RefreshSpawnPoints();
  const std::vector<BreakableMapEntry>& BreakableMap() const { return m_breakableMap; }
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  Ref<Transform> m_Walls;
  std::vector<BreakableMapEntry> m_breakableMap;
};

}  // namespace game

#pragma once
#include <set>

#include "engine/base/Event.h"
#include "game/hole/MovableManager.h"
#include "game/liveops/LiveOpsEventIdentifier.h"

namespace game {

class FallingObject;
class Hole;
class MovableSplineAdapter;

// A map's places for what tournaments are about. Where it names none, they lie beside the paths of its people, free and off the road.
class LiveOpsObjectsSpawners : public Component {
public:
  static Event<>& OnSpawnerInstantiated();
  bool IsMovablesManagerInitialized() const { return !movableManager || movableManager->Initialized; }
  // fo: what walks and what stands, or one for both.
  bool TrySpawn(LiveOpsEventSpawnerType, const std::vector<Ref<SceneObject>>& fo, Ref<SceneObject>& spawnedObject);
  void Describe(Fields&) override;

private:
  using Points = std::vector<Ref<SceneObject>>;
  void OnStarted() override;
  void OnFrame() override;
  bool TryGetSpawner(LiveOpsEventSpawnerType, Ref<SceneObject>& spawner);
  Points FindPlaces(float radius) const;
  // Just out of his sight; none: all there are taken. mostDistance: how far away such places may be.
  Ref<SceneObject> FindPlaceNearPlayer(const Points&, float& mostDistance) const;
  void BringWalker(const Hole& player);
  float Away(Vec3 place, const Hole& player) const;  // how far; what lies ahead counts as nearer
  bool SpawnMovableObject(const Ref<SceneObject>& original, Ref<SceneObject>& spawnedObject);
  void OnCollect(int holeId, FallingObject&);
  Points smallObjectsSpawners, mediumObjectsSpawners, bigObjectsSpawners, overBuildingsObjectsSpawners;
  Ref<MovableManager> movableManager;  // none: the scene's
  std::set<const SceneObject*> takenSpawnPoints;
  std::set<const Points*> m_foundPoints;  // lists that were filled here
  struct Step {                           // somewhere on a path of people
    Ref<Spline> path;
    float share;
    Vec3 place;
  };
  std::vector<Step> m_steps;
  std::vector<Ref<MovableSplineAdapter>> m_walkers;
  Vec3 m_lastPlace{0}, m_heading{0};  // the player's
  bool m_hasEnough = false;           // in view: what comes anew may be anywhere
  int index = 0;
  float m_untilCheck = 0;
};

}  // namespace game

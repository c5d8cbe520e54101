#pragma once
#include "engine/base/Event.h"
#include "game/liveops/HuntNearPlayer.h"
#include "game/liveops/LiveOpsEventIdentifier.h"

namespace game {

// A map's places for what tournaments are about. Where it names none, they lie beside the paths of its people, free and off the road.
class LiveOpsObjectsSpawners : public Component {
public:
  static Event<>& OnSpawnerInstantiated();
  bool IsMovablesManagerInitialized() const { return !movableManager || movableManager->Initialized; }
  // fo: what walks and what stands, or one for both.
  bool TrySpawn(LiveOpsEventSpawnerType, const std::vector<Ref<SceneObject>>& fo, Ref<SceneObject>& spawnedObject);
  void Describe(Fields&) override;

private:
  using Points = HuntNearPlayer::Places;
  void OnStarted() override;
  void OnFrame() override;
  bool TryGetSpawner(LiveOpsEventSpawnerType, Ref<SceneObject>& spawner);
  Points FindPlaces(float radius) const;
  const MovableSet* People() const;  // nullptr: nobody walks here
  bool SpawnMovableObject(const Ref<SceneObject>& original, Ref<SceneObject>& spawnedObject);
  Points smallObjectsSpawners, mediumObjectsSpawners, bigObjectsSpawners, overBuildingsObjectsSpawners;
  Ref<MovableManager> movableManager;  // none: the scene's
  HuntNearPlayer m_hunt;               // at the places that were found here
  int index = 0;
};

}  // namespace game

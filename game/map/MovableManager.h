#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/motion/Spline.h"
#include "game/core/ObjectPool.h"

namespace game {

class GameSessionService;
class MovableSplineAdapter;

// One family of those who move: whom it consists of, where they go and how many there are.
class MovableSet {
public:
  enum class SetType { None, People, Vehicles, Animals };
  std::string setName = "Set";                   // its type stands in it
  std::vector<Ref<SceneObject>> movablePrefabs;  // things that holes eat; several entries: more of them
  Ref<SceneObject> carries;                      // a template: the components that make each of them move
  std::vector<Ref<Spline>> splines;
  float minSpawnTime = 1, maxSpawnTime = 3;
  bool setMaxObjects = false;
  int maxObjects = 1;
  int initialPerSpline = -1;  // when the match begins; -1: one vehicle, up to three people
  int initialPoolSize = 4, reallocationPoolSize = 4;
  bool asChild = false;
  std::vector<Ref<ObjectPool>> movablePools;  // one for each prefab

  SetType Type() const;
  bool IsValid() const { return !movablePrefabs.empty() && !splines.empty(); }
  void InitializePools(Ref<Transform> parent);
  Ref<MovableSplineAdapter> PrepareNextMovable(Spline&, bool forceSpawn);
  Ref<MovableSplineAdapter> PrepareNextMovable() { return PrepareNextMovable(*splines.at(_targetSplineIndex), false); }
  std::vector<Ref<ObjectPool>> GetAllowedPools() const;
  static int GetMinFallingObjectSize();
  bool CanPrepareNextMovable() const { return !GetAllowedPools().empty(); }
  bool IsInCooldown() const;
  void RenewSpawnTime();
  static float GetRandomSplineStartPosition();
  void Describe(Fields&);

private:
  bool IsFree(SceneObject& movable, Vec3 place, bool forceSpawn) const;
  double _spawnTime = 0;
  size_t _targetSplineIndex = 0;
};

// Fills the map with those who move, and sends new ones for those who were eaten.
class MovableManager : public Component {
public:
  bool Initialized = false, AutoInitialize = true;
  std::vector<MovableSet> movableSets;
  void Initialize();
  void UpdateReferences();
  const MovableSet* LivingBeingsMovableSet() const;  // nullptr: there is none
  Ref<Spline> GetRandomLivingBeingSpline() const;    // none: not yet
  int GetActiveVehicleCount() const;
  bool CanSpawnVehicle() const { return m_vehiclesCap == -1 || GetActiveVehicleCount() < m_vehiclesCap; }
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void Describe(Fields&) override;

private:
  void Prespawn();
  Ptr<GameSessionService> m_gameSessionService;
  int m_vehiclesCap = -1;
  std::vector<std::vector<Ref<SceneObject>>> cache;  // who is on the way, by set
};

}  // namespace game

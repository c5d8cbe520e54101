/*
 * Puts event objects into the map, either walking along a path or standing at a free place.
 * TrySpawn picks between the two from the type's flags; standing objects go through TryGetSpawner,
 * which may first fill an empty list with places computed beside the walking paths. An object
 * becomes the child of its place, and that is how a place counts as taken. m_hunt is told of the
 * walkers, is updated each frame with the living beings' set, and has the first say in which place
 * is used.
 */
#include "game/liveops/LiveOpsObjectsSpawners.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/PerRun.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/LogChannels.h"
#include "game/map/MovableSplineAdapter.h"

namespace game {

// The types are bit flags, so one value can name several kinds of places at once.
static bool Has(LiveOpsEventSpawnerType type, LiveOpsEventSpawnerType flag) { return int(type) & int(flag); }

Event<>& LiveOpsObjectsSpawners::OnSpawnerInstantiated() {
  static PerRun<Event<>> s_event;
  return *s_event;
}

void LiveOpsObjectsSpawners::OnStarted() {
  if (!movableManager) movableManager = FindFirst<MovableManager>();
  // Shuffled before the event is raised, so whoever spawns in answer to it already gets the places
  // in random order.
  for (Points* points : {&smallObjectsSpawners, &mediumObjectsSpawners, &bigObjectsSpawners, &overBuildingsObjectsSpawners})
    FisherYatesRandom::Shuffle_Fisher_Yates(*points);
  OnSpawnerInstantiated().Raise();
}

void LiveOpsObjectsSpawners::OnFrame() { m_hunt.Update(People()); }

const MovableSet* LiveOpsObjectsSpawners::People() const { return movableManager ? movableManager->LivingBeingsMovableSet() : nullptr; }

bool LiveOpsObjectsSpawners::TrySpawn(LiveOpsEventSpawnerType type, const std::vector<Ref<SceneObject>>& fo,
                                      Ref<SceneObject>& spawnedObject) {
  if (fo.empty()) throw Error("[LiveOpsObjectsSpawner] Asset cache is empty.");
  const bool mayWalk = Has(type, LiveOpsEventSpawnerType::Movable);
  // A type that is Movable alone always walks; combined with a kind of place it walks about half
  // the time. When no path is found the answer is false, without trying a place instead.
  if (mayWalk && (type == LiveOpsEventSpawnerType::Movable || Random::Range(0.f, 1.f) > 0.5f))
    return SpawnMovableObject(fo.front(), spawnedObject);
  Ref<SceneObject> point;
  if (!TryGetSpawner(type, point)) return false;
  // Walkers are copied from the first entry and standing objects from the last; with a single
  // entry both are the same.
  spawnedObject = Instantiate(fo.back(), {.parent = point->transform});
  return true;
}

bool LiveOpsObjectsSpawners::TryGetSpawner(LiveOpsEventSpawnerType type, Ref<SceneObject>& spawner) {
  using Type = LiveOpsEventSpawnerType;
  // The first flag that matches wins, so a type with both SmallObjects and BigObjects uses the
  // small places only.
  Points* points = Has(type, Type::SmallObjects)    ? &smallObjectsSpawners
                   : Has(type, Type::MediumObjects) ? &mediumObjectsSpawners
                   : Has(type, Type::BigObjects)    ? &bigObjectsSpawners
                   : Has(type, Type::OverBuildings) ? &overBuildingsObjectsSpawners
                                                    : nullptr;
  if (!points) throw Error("type: there is no place for " + EnumName(type));
  // Places over buildings are never computed, since the search only looks beside paths. The radius
  // grows with the size of the objects.
  if (points->empty() && points != &overBuildingsObjectsSpawners && m_hunt.Add(*points))
    *points = FindPlaces(points == &smallObjectsSpawners ? 0.9f : points == &mediumObjectsSpawners ? 1.6f : 2.4f);
  if ((spawner = m_hunt.FindPlace(*points))) return true;
  for (size_t i = 0; i < points->size(); ++i) {
    // The search goes on from the last place used and wraps round. index is shared by all lists,
    // so the remainder keeps it in range: 7 in a list of 5 starts at 2.
    const size_t place = (size_t(index) + i) % points->size();
    if ((*points)[place]->transform->ChildCount() > 0) continue;  // it is taken
    spawner = (*points)[place];
    index = int(place);
    return true;
  }
  return false;
}

// Walks along the paths in steps of 4 and tries two distances on either side, keeping spots that
// are clear of roads, of each other and of colliders. Without a movableManager there are none.
LiveOpsObjectsSpawners::Points LiveOpsObjectsSpawners::FindPlaces(float radius) const {
  constexpr float Step = 4, Apart = 9, FromRoad = 3.4f;
  if (!movableManager) return {};
  std::vector<Ref<Spline>> paths;
  std::vector<Vec3> roads;
  for (const MovableSet& set : movableManager->movableSets)
    for (const Ref<Spline>& path : set.splines)
      if (set.Type() != MovableSet::SetType::Vehicles)
        paths.push_back(path);
      else
        for (float way = 0; way < path->Length(); way += FromRoad) roads.push_back(path->Position(way / path->Length()));
  std::vector<Vec3> found;
  auto isNear = [](const std::vector<Vec3>& places, Vec3 place, float distance) {
    return std::any_of(places.begin(), places.end(), [&](Vec3 other) { return glm::distance(other, place) < distance; });
  };
  for (const Ref<Spline>& path : paths)
    for (float way = 0; way < path->Length(); way += Step) {
      const Spline::Spot spot = path->At(way / path->Length());
      // The direction turned by a quarter in the ground plane: (0, 0, 1) gives (1, 0, 0).
      const Vec3 right = glm::normalize(Vec3(spot.direction.z, 0, -spot.direction.x));
      // For a radius of 0.9 the offsets are 1.8 and 2.9 on both sides. Even at 2.4 they span only
      // 8.8, less than Apart, so one step yields at most one place.
      for (const float offset : {radius + 0.9f, -radius - 0.9f, radius + 2, -radius - 2}) {
        const Vec3 place = spot.position + right * offset;
        if (isNear(found, place, Apart) || isNear(roads, place, FromRoad + radius)) continue;
        // The sphere is raised until its lowest point is 0.15 above the place, so that flat ground
        // doesn't count as an obstacle.
        if (Physics::Overlap(place + Vec3(0, radius + 0.15f, 0), radius, {.triggers = false}).empty()) found.push_back(place);
      }
    }
  // Found in path order; unshuffled, the first objects would line up along one path.
  FisherYatesRandom::Shuffle_Fisher_Yates(found);
  Points points;
  for (const Vec3& place : found) {
    points.push_back(SceneObject::Make("Place", transform));
    points.back()->transform->SetPosition(place);
    points.back()->transform->SetLocalRotation(glm::angleAxis(Random::Range(0.f, 6.28f), Vec3(0, 1, 0)));
  }
  return points;
}

bool LiveOpsObjectsSpawners::SpawnMovableObject(const Ref<SceneObject>& original, Ref<SceneObject>& spawnedObject) {
  const Ref<Spline> path = movableManager && movableManager->Initialized ? movableManager->GetRandomLivingBeingSpline() : Ref<Spline>();
  if (!path) return false;
  // Its parent is the spawner itself, so a walker takes up no place.
  spawnedObject = Instantiate(original, {.parent = transform});
  if (const Ref<MovableSplineAdapter> adapter = spawnedObject->Get<MovableSplineAdapter>()) {
    adapter->SetInitialPosition(Random::Range(0.f, 1.f));
    adapter->SetSpline(path);
    m_hunt.Add(adapter);
  } else {
    LogChannels::Debug.LogError("[LiveOpsObjectSpawners] Object " + spawnedObject->name +
                                " does not contain a Movable Spline Adapter component.");
  }
  // True even without the adapter: the object exists by then, though it gets no path and m_hunt
  // isn't told of it.
  return true;
}

void LiveOpsObjectsSpawners::Describe(Fields& f) {
  f(NAMED(smallObjectsSpawners))(NAMED(mediumObjectsSpawners))(NAMED(bigObjectsSpawners))(NAMED(overBuildingsObjectsSpawners));
  f(NAMED(movableManager));
}

}  // namespace game

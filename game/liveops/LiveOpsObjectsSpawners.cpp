#include "game/liveops/LiveOpsObjectsSpawners.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/View.h"
#include "engine/scene/PerRun.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"
#include "game/hole/MovableSplineAdapter.h"
#include "game/match/BaseGameManager.h"
#include "game/match/GameSessionService.h"

namespace game {

static bool Has(LiveOpsEventSpawnerType type, LiveOpsEventSpawnerType flag) { return int(type) & int(flag); }

Event<>& LiveOpsObjectsSpawners::OnSpawnerInstantiated() {
  static PerRun<Event<>> s_event;
  return *s_event;
}

void LiveOpsObjectsSpawners::OnStarted() {
  if (!movableManager) movableManager = FindFirst<MovableManager>();
  for (Points* points : {&smallObjectsSpawners, &mediumObjectsSpawners, &bigObjectsSpawners, &overBuildingsObjectsSpawners})
    FisherYatesRandom::Shuffle_Fisher_Yates(*points);
  BaseGameManager::OnCollect().Add(this, &LiveOpsObjectsSpawners::OnCollect);
  OnSpawnerInstantiated().Raise();
}

bool LiveOpsObjectsSpawners::TrySpawn(LiveOpsEventSpawnerType type, const std::vector<Ref<SceneObject>>& fo,
                                      Ref<SceneObject>& spawnedObject) {
  if (fo.empty()) throw Error("[LiveOpsObjectsSpawner] Asset cache is empty.");
  const bool mayWalk = Has(type, LiveOpsEventSpawnerType::Movable);
  if (mayWalk && (type == LiveOpsEventSpawnerType::Movable || Random::Range(0.f, 1.f) > 0.5f))
    return SpawnMovableObject(fo.front(), spawnedObject);
  Ref<SceneObject> point;
  if (!TryGetSpawner(type, point)) return false;
  takenSpawnPoints.insert(point.Get());
  spawnedObject = Instantiate(fo.back(), {.parent = point->transform});
  return true;
}

bool LiveOpsObjectsSpawners::TryGetSpawner(LiveOpsEventSpawnerType type, Ref<SceneObject>& spawner) {
  using Type = LiveOpsEventSpawnerType;
  Points* points = Has(type, Type::SmallObjects)    ? &smallObjectsSpawners
                   : Has(type, Type::MediumObjects) ? &mediumObjectsSpawners
                   : Has(type, Type::BigObjects)    ? &bigObjectsSpawners
                   : Has(type, Type::OverBuildings) ? &overBuildingsObjectsSpawners
                                                    : nullptr;
  if (!points) throw Error("type: there is no place for " + EnumName(type));
  if (points->empty() && points != &overBuildingsObjectsSpawners && m_foundPoints.insert(points).second)
    *points = FindPlaces(points == &smallObjectsSpawners ? 0.9f : points == &mediumObjectsSpawners ? 1.6f : 2.4f);
  float mostDistance = 0;
  if (m_foundPoints.contains(points) && (spawner = FindPlaceNearPlayer(*points, mostDistance))) return true;
  for (size_t i = 0; i < points->size(); ++i) {
    const size_t place = (size_t(index) + i) % points->size();
    if (takenSpawnPoints.contains((*points)[place].Get())) continue;
    spawner = (*points)[place];
    index = int(place);
    return true;
  }
  return false;
}

static Ref<Hole> Player() {
  Ptr<GameSessionService> session;
  return ServiceLocator::TryGetSceneService(session) ? session->CurrentHole : Ref<Hole>();
}

static constexpr float Reach = 12;  // this far beyond what the player sees, he may meet a thing soon

float LiveOpsObjectsSpawners::Away(Vec3 place, const Hole& player) const {
  const Vec3 way = place - player.CurrentPosition();
  return glm::length(way) - 0.6f * glm::dot(way, m_heading);
}

Ref<SceneObject> LiveOpsObjectsSpawners::FindPlaceNearPlayer(const Points& points, float& mostDistance) const {
  const Ref<Hole> player = Player();
  if (!player) return {};
  const std::optional<View> view = Camera::Main() ? std::optional<View>(*Camera::Main()) : std::nullopt;
  std::vector<std::pair<float, Ref<SceneObject>>> unseen;
  float nearest = std::numeric_limits<float>::max();
  for (const Ref<SceneObject>& point : points) {
    const Vec3 place = point->transform->Position();
    if (takenSpawnPoints.contains(point.Get()) || (view && view->Shows(place, 1))) continue;
    unseen.emplace_back(Away(place, *player), point);
    nearest = std::min(nearest, unseen.back().first);
  }
  mostDistance = m_hasEnough ? std::numeric_limits<float>::max() : nearest + Reach;
  for (const auto& [distance, point] : unseen)
    if (distance <= mostDistance) return point;
  return {};
}

// A map is large and a hole fast: what it has left behind comes after it, so that few things are enough for a hunt.
void LiveOpsObjectsSpawners::OnFrame() {
  if ((m_foundPoints.empty() && m_walkers.empty()) || (m_untilCheck -= Time::delta) > 0) return;
  m_untilCheck = 0.5f;
  const Ref<Hole> player = Player();
  if (!player) return;
  const Vec3 way = player->CurrentPosition() - std::exchange(m_lastPlace, player->CurrentPosition());
  m_heading = glm::length(way) > 0.5f ? glm::normalize(way) : Vec3(0);
  const std::optional<View> view = Camera::Main() ? std::optional<View>(*Camera::Main()) : std::nullopt;
  int seen = 0;
  const auto look = [&](const Ref<Transform>& thing) { seen += view && view->Shows(thing->Position(), 0); };
  for (const Ref<MovableSplineAdapter>& walker : m_walkers)
    if (walker) look(walker->transform);
  for (const Points* points : m_foundPoints)
    for (const Ref<SceneObject>& point : *points)
      if (point->transform->ChildCount() > 0) look(point->transform);
  m_hasEnough = seen >= 4;
  if (m_hasEnough) return;
  BringWalker(*player);
  for (const Points* points : m_foundPoints) {
    float mostDistance = 0;
    Ref<SceneObject> nearer = FindPlaceNearPlayer(*points, mostDistance);
    for (const Ref<SceneObject>& point : *points) {
      if (!nearer) break;
      if (point->transform->ChildCount() == 0) continue;
      const Ref<Transform> thing = point->transform->Child(0);
      if (Away(thing->Position(), *player) < mostDistance + Reach / 2 || (view && view->Shows(thing->Position(), 2))) continue;
      takenSpawnPoints.erase(point.Get());
      takenSpawnPoints.insert(nearer.Get());
      thing->SetParent(nearer->transform);
      thing->SetLocalPosition({});
      thing->SetLocalRotation(Quat(1, 0, 0, 0));
      nearer = FindPlaceNearPlayer(*points, mostDistance);
    }
  }
}

// Who walks far behind goes on along a path close by, still out of sight.
void LiveOpsObjectsSpawners::BringWalker(const Hole& player) {
  constexpr float Stride = 8;
  if (m_steps.empty() && movableManager && movableManager->LivingBeingsMovableSet())
    for (const Ref<Spline>& path : movableManager->LivingBeingsMovableSet()->splines)
      for (float way = 0; way < path->Length(); way += Stride)
        m_steps.push_back({path, way / path->Length(), path->Position(way / path->Length())});
  const std::optional<View> view = Camera::Main() ? std::optional<View>(*Camera::Main()) : std::nullopt;
  const auto isSeen = [&](Vec3 place) { return view && view->Shows(place, 2); };
  const auto distance = [&](Vec3 place) { return Away(place, player); };
  const Ref<MovableSplineAdapter>* farthest = nullptr;
  for (const Ref<MovableSplineAdapter>& walker : m_walkers)
    // Who falls has no path any more.
    if (walker && walker->IsActiveAndEnabled() && walker->SplineController()->Path() &&
        (!farthest || distance(walker->transform->Position()) > distance((*farthest)->transform->Position())))
      farthest = &walker;
  const Step* nearest = nullptr;
  for (const Step& step : m_steps)
    if ((!nearest || distance(step.place) + Random::Range(0.f, Reach) < distance(nearest->place)) && !isSeen(step.place)) nearest = &step;
  if (!farthest || !nearest) return;
  const Vec3 place = (*farthest)->transform->Position();
  if (isSeen(place) || distance(place) < distance(nearest->place) + Reach * 1.5f) return;
  (*farthest)->SetSpline(nearest->path);
  (*farthest)->SetInitialPosition(nearest->share);
}

LiveOpsObjectsSpawners::Points LiveOpsObjectsSpawners::FindPlaces(float radius) const {
  constexpr float Step = 4, Apart = 9, FromRoad = 3.4f;
  const MovableSet* people = movableManager ? movableManager->LivingBeingsMovableSet() : nullptr;
  if (!people) return {};
  std::vector<Vec3> roads;
  for (const MovableSet& set : movableManager->movableSets)
    if (set.Type() == MovableSet::SetType::Vehicles)
      for (const Ref<Spline>& road : set.splines)
        for (float way = 0; way < road->Length(); way += FromRoad) roads.push_back(road->Position(way / road->Length()));
  std::vector<Vec3> found;
  auto isNear = [](const std::vector<Vec3>& places, Vec3 place, float distance) {
    return std::any_of(places.begin(), places.end(), [&](Vec3 other) { return glm::distance(other, place) < distance; });
  };
  for (const Ref<Spline>& path : people->splines)
    for (float way = 0; way < path->Length(); way += Step) {
      const Spline::Spot spot = path->At(way / path->Length());
      const Vec3 right = glm::normalize(Vec3(spot.direction.z, 0, -spot.direction.x));
      for (const float offset : {radius + 0.9f, -radius - 0.9f, radius + 2, -radius - 2}) {
        const Vec3 place = spot.position + right * offset;
        if (isNear(found, place, Apart) || isNear(roads, place, FromRoad + radius)) continue;
        if (Physics::Overlap(place + Vec3(0, radius + 0.15f, 0), radius, {.triggers = false}).empty()) found.push_back(place);
      }
    }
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
  spawnedObject = Instantiate(original, {.parent = transform});
  if (const Ref<MovableSplineAdapter> adapter = spawnedObject->Get<MovableSplineAdapter>()) {
    adapter->SetInitialPosition(Random::Range(0.f, 1.f));
    adapter->SetSpline(path);
    m_walkers.push_back(adapter);
  } else {
    LogChannels::Debug.LogError("[LiveOpsObjectSpawners] Object " + spawnedObject->name +
                                " does not contain a Movable Spline Adapter component.");
  }
  return true;
}

void LiveOpsObjectsSpawners::OnCollect(int, FallingObject& thing) {  // also when a rival has eaten it
  if (!thing.LiveOpsItem) return;
  if (const Ref<Transform> parent = thing.transform->Parent()) takenSpawnPoints.erase(parent->object.Get());
}

void LiveOpsObjectsSpawners::Describe(Fields& f) {
  f(NAMED(smallObjectsSpawners))(NAMED(mediumObjectsSpawners))(NAMED(bigObjectsSpawners))(NAMED(overBuildingsObjectsSpawners));
  f(NAMED(movableManager));
}

}  // namespace game

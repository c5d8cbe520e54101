/*
 * Keeps the map populated from sets of people, vehicles and animals, each with one object pool per
 * prefab and its own splines. Initialize builds the pools, sizes the cache and places the first
 * movables; from then on OnFrame sends another from each set whose cooldown is over, while the
 * match runs. PrepareNextMovable does the placing for both: it takes a movable from an allowed
 * pool, seeks a free spot on a spline and ties it there. The cache runs parallel to movableSets,
 * so an index into one is valid for the other.
 */
#include "game/map/MovableManager.h"

#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/VectorExtensions.h"
#include "game/hole/GameSessionService.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/Referee.h"
#include "game/map/IFallinbObjectsRestrictionsService.h"
#include "game/map/MovableAnimation.h"
#include "game/map/MovableSplineAdapter.h"

namespace game {

// ---- One set

MovableSet::SetType MovableSet::Type() const {
  // The words are case-sensitive and tried in this order: "Vehicles_City" gives Vehicles, and a
  // name with both "People" and "Vehicles" gives People.
  auto names = [&](const char* word) { return setName.find(word) != std::string::npos; };
  return names("People") ? SetType::People : names("Vehicles") ? SetType::Vehicles : names("Animals") ? SetType::Animals : SetType::None;
}

// A thing of the map, with all that moves the set.
static Ref<SceneObject> MakeMovable(Ref<SceneObject> prefab, Ref<SceneObject> carries, Ref<Transform> parent, bool isVehicle) {
  const Ref<SceneObject> movable = Instantiate(prefab, {.parent = parent, .active = false});
  if (carries)
    for (const Ref<Component>& part : carries->GetAll<Component>()) {
      // The movable keeps its own transform; the template's place means nothing to it.
      if (part.Get() == carries->transform.Get()) continue;
      Ref<Component> own;
      // A component that the prefab already has is overwritten rather than doubled, so two of the
      // same type on the template end up as one, with the values of the later.
      for (const Ref<Component>& had : movable->GetAll<Component>())
        if (&had->GetType() == &part->GetType()) own = had;
      if (!own) own = movable->Add(part->GetType());
      CopyFields(*part, *own);
    }
  const Ref<FallingObject> falling = movable->Get<FallingObject>();
  // Makes MovableAnimation reset its state each time the object is enabled again.
  falling->PooledObject = true;
  // MovableAnimation tells vehicles by this type, so it is set whatever the prefab says.
  if (isVehicle) falling->ObjectType = FallingObjectType::Vehicle;
  return movable;
}

void MovableSet::InitializePools(Ref<Transform> parent) {
  // UpdateReferences can run this again; without clearing, each prefab would have two pools to
  // draw from.
  movablePools.clear();
  for (const Ref<SceneObject>& prefab : movablePrefabs) {
    const Ref<SceneObject> holder = SceneObject::Make("Pool " + prefab->name, asChild ? parent : Ref<Transform>());
    const Ref<ObjectPool> pool = holder->Add<ObjectPool>();
    pool->prefab = MakeMovable(prefab, carries, holder->transform, Type() == SetType::Vehicles);
    pool->initialSize = initialPoolSize;
    pool->reallocationSize = reallocationPoolSize;
    movablePools.push_back(pool);
  }
  // A moment on the world clock, not a delay from now: with 1, the first cooldown ends once the
  // clock has passed 1.
  _spawnTime = minSpawnTime;
}

int MovableSet::GetMinFallingObjectSize() {
  Ptr<IFallinbObjectsRestrictionsService> restrictions;
  return ServiceLocator::TryGetSceneService(restrictions) ? restrictions->MinFallingObjectSizeThatCanBeSpawned() : 0;
}

std::vector<Ref<ObjectPool>> MovableSet::GetAllowedPools() const {
  const int least = GetMinFallingObjectSize();
  std::vector<Ref<ObjectPool>> allowed;
  for (const Ref<ObjectPool>& pool : movablePools)
    if (pool->prefab->Get<FallingObject>()->SizeRequired > least) allowed.push_back(pool);
  return allowed;
}

bool MovableSet::IsInCooldown() const { return Time::worldNow <= _spawnTime; }
void MovableSet::RenewSpawnTime() { _spawnTime = Time::worldNow + Random::Range(minSpawnTime, maxSpawnTime); }
// Draws one of five equal stretches, then a point in it: stretch 3 and 0.05 give 0.65 of the path.
float MovableSet::GetRandomSplineStartPosition() { return float(Random::Range(0, 5)) * 0.2f + Random::Range(0.f, 0.2f); }

// Nobody appears in plain view, and no vehicle in another.
bool MovableSet::IsFree(SceneObject& movable, Vec3 place, bool forceSpawn) const {
  // Forcing lifts only the camera test; vehicles still must not overlap.
  if (!forceSpawn && VectorExtensions::IsInCameraView(place, Camera::Main())) return false;
  const Ref<MovableAnimation> animation = movable.Get<MovableAnimation>();
  return Type() != SetType::Vehicles || !animation || !animation->HasOverlappingVehicle(place);
}

Ref<MovableSplineAdapter> MovableSet::PrepareNextMovable(Spline& spline, bool forceSpawn) {
  // Moves on with each call, even one that fails, so that calls without a spline take turns: 0, 1,
  // 2, 0 with three of them. The list must not be empty, which callers ensure through IsValid.
  _targetSplineIndex = (_targetSplineIndex + 1) % splines.size();
  const std::vector<Ref<ObjectPool>> pools = GetAllowedPools();
  if (pools.empty()) {
    LogChannels::Debug.LogError("No allowed pools to spawn");
    return {};
  }
  const Ref<MovableSplineAdapter> movable = pools[Random::Range(0, int(pools.size()))]->GetNext<MovableSplineAdapter>();
  // Kept far off the map until a place is found.
  movable->transform->SetPosition(Vec3(1000));
  // Bounded, because a short path may lie wholly in view or be full.
  for (int attempt = 0; attempt < 100; ++attempt) {
    const float place = GetRandomSplineStartPosition();
    if (!IsFree(*movable->object, spline.Position(place), forceSpawn)) continue;
    movable->SetInitialPosition(place);
    movable->SetSpline(&spline);
    if (const Ref<MovablesTrailHandler> trail = movable->object->GetBelow<MovablesTrailHandler>()) trail->ResetTrail();
    // Only now, since the tasks that OnInit starts judge the place and path just set.
    if (const Ref<MovableAnimation> animation = movable->Get<MovableAnimation>(); animation && Type() == SetType::Vehicles)
      animation->OnInit();
    return movable;
  }
  // No place was found: the result is not null but inactive, and OnFrame drops such entries before
  // it counts.
  movable->object->SetActive(false);
  return movable;
}

void MovableSet::Describe(Fields& f) {
  f(NAMED(setName))(NAMED(movablePrefabs))(NAMED(carries))(NAMED(splines))(NAMED(minSpawnTime))(NAMED(maxSpawnTime))(NAMED(setMaxObjects));
  f(NAMED(maxObjects))(NAMED(initialPerSpline))(NAMED(initialPoolSize))(NAMED(reallocationPoolSize))(NAMED(asChild));
}

// ---- All of them

void MovableManager::Describe(Fields& f) { f(NAMED(movableSets)); }

void MovableManager::OnCreated() {
  ServiceLocator::TryGetSceneService(m_gameSessionService);
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  // Without a level the cap stays -1, which CanSpawnVehicle takes as no limit.
  if (levels && levels->CurrentLevel()) m_vehiclesCap = levels->CurrentLevel()->VehiclesCap();
}

void MovableManager::OnStarted() {
  if (AutoInitialize && !Initialized) Initialize();
}

void MovableManager::UpdateReferences() { Initialize(); }

void MovableManager::Initialize() {
  for (MovableSet& set : movableSets) set.InitializePools(transform);
  // Must precede Prespawn, which writes to the cache by index.
  cache.resize(movableSets.size());
  Prespawn();
  const Ref<Referee> match = Referee::Instance();
  // Without endless supply the map keeps just what Prespawn has placed.
  if (match && !match->_spawnInfiniteMovableElements) SetEnabled(false);
  Initialized = true;
}

void MovableManager::Prespawn() {
  for (size_t i = 0; i < movableSets.size(); ++i) {
    MovableSet& set = movableSets[i];
    const MovableSet::SetType type = set.Type();
    auto keep = [&](const Ref<MovableSplineAdapter>& one) {
      if (one) cache[i].push_back(one->object);
    };
    // A set whose name tells no type gets nothing here.
    if (!set.IsValid() || type == MovableSet::SetType::None) continue;
    if (type == MovableSet::SetType::Animals) {
      // One animal for the whole set, not one per spline, and not forced, so it stays inactive if
      // no spot out of view is found.
      keep(set.PrepareNextMovable());
      continue;
    }
    const bool isVehicles = type == MovableSet::SetType::Vehicles;
    for (const Ref<Spline>& spline : set.splines) {
      // With -1 a spline gets one vehicle, or 0 to 3 people; an explicit 0 leaves it empty.
      int count = set.initialPerSpline >= 0 ? set.initialPerSpline : isVehicles ? 1 : Random::Range(0, 4);
      // The cap is asked again before each vehicle, as each one placed counts: with a cap of 5 and
      // 4 active, one more comes.
      for (; count > 0 && (!isVehicles || CanSpawnVehicle()); --count) keep(set.PrepareNextMovable(*spline, true));
    }
  }
}

void MovableManager::OnFrame() {
  if (!Initialized || !m_gameSessionService || !m_gameSessionService->HasGameStarted) return;
  if (m_gameSessionService->IsGameStopped() || m_gameSessionService->GameIsPaused()) return;
  for (size_t i = 0; i < movableSets.size(); ++i) {
    MovableSet& set = movableSets[i];
    // IsValid stands first because preparing a movable needs at least one spline.
    if (!set.IsValid() || set.IsInCooldown() || !set.CanPrepareNextMovable()) continue;
    if (set.Type() == MovableSet::SetType::Vehicles && !CanSpawnVehicle()) return;
    std::vector<Ref<SceneObject>>& sent = cache[i];
    // Whoever was eaten or hidden makes room. Those from Prespawn count too: with a maximum of 6
    // and 4 of them still active, two more may follow.
    if (set.setMaxObjects) std::erase_if(sent, [](const Ref<SceneObject>& one) { return !one || !one->IsActive(); });
    if (!set.setMaxObjects || int(sent.size()) < set.maxObjects) {
      const Ref<MovableSplineAdapter> movable = set.PrepareNextMovable();
      if (set.setMaxObjects && movable) sent.push_back(movable->object);
    }
    // Renewed even if the set was full, so the next try also waits for a full random interval.
    set.RenewSpawnTime();
  }
}

const MovableSet* MovableManager::LivingBeingsMovableSet() const {
  // The first match in list order wins. The pointer leads into movableSets and holds only until
  // that list is changed.
  for (const MovableSet& set : movableSets)
    if (set.Type() == MovableSet::SetType::People || set.Type() == MovableSet::SetType::Animals) return &set;
  return nullptr;
}

Ref<Spline> MovableManager::GetRandomLivingBeingSpline() const {
  const MovableSet* set = Initialized ? LivingBeingsMovableSet() : nullptr;
  return set && !set->splines.empty() ? set->splines[Random::Range(0, int(set->splines.size()))] : Ref<Spline>();
}

int MovableManager::GetActiveVehicleCount() const {
  int count = 0;
  for (const MovableSet& set : movableSets)
    if (set.Type() == MovableSet::SetType::Vehicles)
      for (const Ref<ObjectPool>& pool : set.movablePools)
        for (const Ref<SceneObject>& one : pool->Objects()) count += one && one->IsActiveSelf();
  return count;
}

}  // namespace game

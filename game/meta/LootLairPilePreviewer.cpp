/*
 * Runs the scene in which loot drops onto a premade pile. OnStarted takes the pile index and
 * camera from LootLairService, changes the global gravity, builds the particle pools and the pile,
 * and only then registers itself with the service. Each dropped object is drawn by weight for its
 * biome, placed near the start position and kept in a list that OnFrame prunes. Its first impact
 * comes back as an event, which picks a pooled particle by chance and plays it at the point of
 * contact.
 */
#include "game/meta/LootLairPilePreviewer.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/VirtualCamera.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/meta/LootLairFallingObject.h"
#include "game/meta/LootLairService.h"

namespace game {

using Biome = MapParameters::Biome;

// ---- Cameras

void LootLairCameras::Describe(Fields& f) { f(NAMED(m_holeVirtualCamera))(NAMED(m_pileVirtualCameras)); }

// Gives one camera the high priority and the others the low one. For Pile with index 1 of three,
// the hole camera gets 0 and the piles get 0, 10 and 0.
void LootLairCameras::SelectCamera(LootLairCameraType type, int cameraIndex) {
  m_holeVirtualCamera->priority = type == LootLairCameraType::Hole ? MAX_CAMERA_PRIORITY : MIN_CAMERA_PRIORITY;
  for (int i = 0; i < int(m_pileVirtualCameras.size()); ++i)
    m_pileVirtualCameras[i]->priority = type == LootLairCameraType::Pile && i == cameraIndex ? MAX_CAMERA_PRIORITY : MIN_CAMERA_PRIORITY;
}

void LootLairPilePreviewer::SetCameraType(LootLairCameraType type) {
  m_cameraType = type;
  UpdateCamera();
}
void LootLairPilePreviewer::UpdateCamera() { m_cameras->SelectCamera(m_cameraType, m_indexPremadePile); }

// ---- The scene begins and ends

void LootLairPilePreviewer::Describe(Fields& f) {
  f(NAMED(m_lootLairSettings))(NAMED(m_mainCamera))(NAMED(m_cameras))(NAMED(m_fallingObjectsParent))(NAMED(m_initialPosition));
  f(NAMED(m_yValueOutOfBounds))(NAMED(m_poolManager))(NAMED(m_premadePileParent));
}

void LootLairPilePreviewer::OnCreated() {
  m_lootLairService = ServiceLocator::FindGlobal<LootLairService>();
  if (!m_lootLairService) LogChannels::LootLair.LogError("[LootLairPilePreviewer] LootLairService not found in scene.");
}

void LootLairPilePreviewer::OnStarted() {
  // Without the service nothing is set up, and gravity stays as it was.
  if (!m_lootLairService) return;
  // Physics::gravity is shared by all scenes, so the earlier value is kept for OnDestroyed to put
  // back.
  m_defaultGravity = Physics::gravity;
  Physics::gravity = {0, -9.81f * m_lootLairSettings->gravityScale, 0};
  m_fallingObjectsRadiusNoisePosition = m_lootLairSettings->radiusNoisePosition;
  m_cameraType = m_lootLairService->GetLootLairInitialCameraType();
  m_indexPremadePile = m_lootLairService->CurrentMeshIndex();
  SetupParticles();
  SetupPremadePile();
  UpdateCamera();
  // Comes last, so that the pile, pools and camera are ready before the service gets hold of this
  // object.
  m_lootLairService->RegisterLootLairPilePreviewer(this);
}

void LootLairPilePreviewer::OnDestroyed() {
  // Empty if OnStarted stopped early, in which case there is nothing to restore.
  if (m_defaultGravity) Physics::gravity = *m_defaultGravity;
}

void LootLairPilePreviewer::OnFrame() {
  // Drops two kinds of entries: references whose object has already gone, and objects that fell
  // below the lower bound, which are destroyed here.
  std::erase_if(m_instantiatedFallingObjects, [this](const Ref<LootLairFallingObject>& thing) {
    if (thing && thing->transform->Position().y >= m_yValueOutOfBounds) return false;
    if (thing) {
      thing->FirstImpactCollisionDetected.RemoveAll(this);
      Destroy(thing->object);
    }
    return true;
  });
}

// ---- The pile

void LootLairPilePreviewer::SetupPremadePile() {
  InstantiatePile(m_lootLairService->CurrentMeshIndex());
  DEBUG_ChangeCurrentPileSlotsFillProgress();
}

void LootLairPilePreviewer::InstantiatePile(int index) {
  m_premadePile = Instantiate(m_lootLairSettings->premadePiles.at(index), {.parent = m_premadePileParent});
}

// Replaces the pile after the service's index has changed. The new pile starts without the current
// progress, so its slots are filled again at the end.
void LootLairPilePreviewer::DEBUG_ChangePileMeshIndex() {
  m_indexPremadePile = m_lootLairService->CurrentMeshIndex();
  if (m_premadePile) Destroy(m_premadePile->object);
  InstantiatePile(m_indexPremadePile);
  // The hole camera doesn't depend on the index. The index is stored all the same, so a later
  // switch to Pile picks the right camera.
  if (m_cameraType == LootLairCameraType::Pile) UpdateCamera();
  DEBUG_ChangeCurrentPileSlotsFillProgress();
}

void LootLairPilePreviewer::DEBUG_ChangeCurrentPileSlotsFillProgress() {
  m_premadePile->FillSlots(m_lootLairService->GetCurrentPremadePileSlotsFallingObjectsInfos(),
                           m_lootLairService->CurrentSlotsFillProgress());
}

// ---- What drops

Ref<LootLairFallingObject> LootLairPilePreviewer::DrawTemplate(Biome biome) const {
  const auto& categories = m_lootLairSettings->fallingObjectsCategories;
  // For Biome::None the own category already is the generic one, so it is left out here; otherwise
  // its weight would count twice.
  const LootLairFallingObjectCategory *own = categories.Find(biome),
                                      *generic = biome == Biome::None ? nullptr : categories.Find(Biome::None);
  if (!own) {
    LogChannels::LootLair.LogError("[LootLairPilePreviewer] InstantiateObject: No falling object category found for Biome=" +
                                   EnumName(biome));
    return {};
  }
  // One draw covers both categories laid end to end. With weights 30 and 10 the value runs from 0
  // to 40: 25 draws from the own category at 25, and 34 draws from the generic one at 34 - 30 = 4.
  const float value = Random::Range(0.f, own->totalWeight + (generic ? generic->totalWeight : 0));
  const Ref<LootLairFallingObject> found =
      value <= own->totalWeight || !generic ? own->Draw(value) : generic->Draw(value - own->totalWeight);
  if (!found) LogChannels::LootLair.LogError("[LootLairPilePreviewer] InstantiateObject: null prefab for Biome=" + EnumName(biome));
  return found;
}

void LootLairPilePreviewer::InstantiateObject(Biome biome) {
  const Ref<LootLairFallingObject> original = DrawTemplate(biome);
  if (!original) return;
  // The distance is drawn evenly, not the area, so drops gather more densely towards the centre of
  // the circle.
  const float angle = glm::radians(Random::Range(0.f, 360.f)), way = Random::Range(0.f, m_fallingObjectsRadiusNoisePosition);
  const Vec3 place = m_initialPosition->Position() + way * Vec3(std::cos(angle), 0, -std::sin(angle));
  const Ref<LootLairFallingObject> thing =
      Instantiate(original, {.parent = m_fallingObjectsParent, .position = place, .rotation = RandomRotation()});
  // The running number tells copies of one template apart in the log. It isn't reset when the
  // objects are cleaned up.
  thing->object->name = Format("[{0}] {1}", m_fallingObjectInstantiationCount++, thing->object->name);
  thing->FirstImpactCollisionDetected.Add(this, &LootLairPilePreviewer::OnFallingObjectFirstImpactCollisionDetected);
  thing->FeedbacksAllowed = true;
  m_instantiatedFallingObjects.push_back(thing);
}

void LootLairPilePreviewer::CleanFallingObjects() {
  // The member is emptied before the loop, which then walks its own list and isn't disturbed by
  // changes to the member.
  for (const Ref<LootLairFallingObject>& thing : std::exchange(m_instantiatedFallingObjects, {})) {
    if (!thing) continue;
    thing->FirstImpactCollisionDetected.RemoveAll(this);
    Destroy(thing->object);
  }
}

// ---- Dust where something lands

void LootLairPilePreviewer::SetupParticles() {
  for (auto [type, info] : m_lootLairSettings->particlesByType)
    for (const LootLairWeightParticle& one : info.particles) {
      const Ref<SceneObject> original = one.particle;
      // There is one pool for each particle, in the order of info.particles. The index found in
      // particleChances is used to pick the pool, so both lists have to keep the same order.
      m_particlePrefabPools[type].push_back(std::make_shared<Pool>(
          Pool::Actions{.make = [this, original] { return Instantiate(original, {.parent = m_poolManager, .active = false}); },
                        .taken = [](Ref<SceneObject>& particle) { particle->SetActive(true); },
                        .returned = [](Ref<SceneObject>& particle) { particle->SetActive(false); }}));
    }
}

LootLairParticleType LootLairPilePreviewer::ConvertToParticleType(LootLairFallingObjectCollisionType type) {
  if (type == LootLairFallingObjectCollisionType::Pile) return LootLairParticleType::CollideWithPile;
  if (type == LootLairFallingObjectCollisionType::OtherObject) return LootLairParticleType::ImpactWithOtherObject;
  return LootLairParticleType::Undefined;
}

void LootLairPilePreviewer::OnFallingObjectFirstImpactCollisionDetected(LootLairFallingObjectCollisionType collision, Vec3 point, Vec3) {
  const LootLairParticleType type = ConvertToParticleType(collision);
  const LootLairParticleTypeInfo* info = m_lootLairSettings->particlesByType.Find(type);
  // A collision type without particles is an allowed setup, so it gets only a debug line.
  if (!info)
    return LogChannels::LootLair.LogDebug(
        Format("[LootLairPilePreviewer] There aren't particles defined for particleType: {0}", EnumName(type)));
  const float value = Random::Range(0.f, info->totalWeight);
  const auto& chances = info->particleChances;
  // Both ends of a range are included, and the first match wins. With ranges 0 to 2 and 2 to 5, a
  // value of 2 gives index 0 and 3 gives index 1. No match becomes -1, which InstantiateParticle
  // turns down with a warning.
  const auto found =
      std::find_if(chances.begin(), chances.end(), [&](auto range) { return range.first <= value && value <= range.second; });
  Start(InstantiateParticle(type, found == chances.end() ? -1 : int(found - chances.begin()), point, Quat(1, 0, 0, 0)));
}

Task<> LootLairPilePreviewer::InstantiateParticle(LootLairParticleType type, int particleIndex, Vec3 position, Quat rotation) {
  const auto* pools = m_particlePrefabPools.Find(type);
  if (particleIndex < 0 || !pools || particleIndex >= int(pools->size())) {
    LogChannels::LootLair.LogWarning("[LootLairPilePreviewer] InstantiateParticle: Unsupported particle: " +
                                     Format("index={0}, particleType={1}", particleIndex, EnumName(type)));
    co_return;
  }
  // The coroutine holds its own share of the pool, which keeps the pool alive through the wait
  // below.
  const std::shared_ptr<Pool> pool = (*pools)[particleIndex];
  const Ref<SceneObject> particle = pool->Take();
  particle->transform->SetPose(position, rotation);
  if (!co_await Quietly(Delay(ParticleSeconds, Clock::Scaled, Lifetime()))) pool->Return(particle);
}

}  // namespace game

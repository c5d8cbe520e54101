/*
 * Declares the root component of the lair scene and the helper that switches its cameras. Callers
 * choose a camera, drop objects by biome and clean them up; the component itself watches for
 * landings and for objects that fall too far. The chosen camera type and the pile index are stored
 * together, and UpdateCamera applies both.
 */
#pragma once
#include <optional>

#include "engine/scene/Recycler.h"
#include "game/meta/LootLairPremadePile.h"

namespace engine {
class Camera;
class VirtualCamera;
}  // namespace engine

namespace game {

class LootLairService;
enum class LootLairFallingObjectCollisionType;

enum class LootLairCameraType { Hole, Pile };

class LootLairCameras : public Component {
public:
  static constexpr int MAX_CAMERA_PRIORITY = 10, MIN_CAMERA_PRIORITY = 0;
  void SelectCamera(LootLairCameraType, int cameraIndex);
  void Describe(Fields&) override;

private:
  Ref<VirtualCamera> m_holeVirtualCamera;
  // The position in this list has to match the pile's index, because SelectCamera compares the
  // two.
  std::vector<Ref<VirtualCamera>> m_pileVirtualCameras;  // one for each pile
};

// At the root of the lair's scene: builds the pile, and lets things drop onto it. Things fall slowly in all scenes while it is there.
class LootLairPilePreviewer : public Component {
public:
  Ref<Camera> MainCamera() const { return m_mainCamera; }
  void SetCameraType(LootLairCameraType);
  // Has to follow any change of m_cameraType or m_indexPremadePile, as neither moves the camera by
  // itself.
  void UpdateCamera();
  void ShowHideRoot(bool show) { object->SetActive(show); }
  void DropFallingObject(MapParameters::Biome biome) { InstantiateObject(biome); }
  void CleanFallingObjects();
  void DEBUG_ChangePileMeshIndex(), DEBUG_ChangeCurrentPileSlotsFillProgress();
  // Refers to the live list, which changes as objects drop or are removed. An entry can be null
  // until the next OnFrame if its object was destroyed elsewhere.
  const std::vector<Ref<LootLairFallingObject>>& FallingObjects() const { return m_instantiatedFallingObjects; }
  void Describe(Fields&) override;

private:
  using Pool = Recycler<Ref<SceneObject>>;
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void SetupParticles(), SetupPremadePile();
  void InstantiatePile(int index);
  void InstantiateObject(MapParameters::Biome);
  Ref<LootLairFallingObject> DrawTemplate(MapParameters::Biome) const;
  void OnFallingObjectFirstImpactCollisionDetected(LootLairFallingObjectCollisionType, Vec3 point, Vec3 normal);
  Task<> InstantiateParticle(LootLairParticleType, int particleIndex, Vec3 position, Quat rotation);
  static LootLairParticleType ConvertToParticleType(LootLairFallingObjectCollisionType);
  static constexpr float ParticleSeconds = 5;  // longer than any of them is seen

  Ref<LootLairSettings> m_lootLairSettings;
  Ref<Camera> m_mainCamera;
  Ref<LootLairCameras> m_cameras;
  LootLairCameraType m_cameraType = LootLairCameraType::Hole;
  Ref<Transform> m_fallingObjectsParent, m_initialPosition;
  // Objects below this height are destroyed on the next frame.
  float m_yValueOutOfBounds = -5;
  Ref<Transform> m_poolManager, m_premadePileParent;
  // Filled once by SetupParticles; the inner position is the particle index.
  OrderedMap<LootLairParticleType, std::vector<std::shared_ptr<Pool>>> m_particlePrefabPools;
  int m_fallingObjectInstantiationCount = 0;
  std::vector<Ref<LootLairFallingObject>> m_instantiatedFallingObjects;
  Ref<LootLairPremadePile> m_premadePile;
  // Set only once gravity has been replaced, so its presence tells OnDestroyed to restore it.
  std::optional<Vec3> m_defaultGravity;
  int m_indexPremadePile = 0;
  // Copied from the settings at the start; 0 would drop everything exactly at m_initialPosition.
  float m_fallingObjectsRadiusNoisePosition = 0;
  Ptr<LootLairService> m_lootLairService;
};

}  // namespace game

#pragma once
#include "engine/physics/ContactListener.h"
#include "engine/scene/Asset.h"
#include "game/match/BaseEndOfLevelMechanicHandler.h"

namespace engine {
class Collider;
class PhysicsMaterial;
class RigidBody;
class TrailRenderer;
}  // namespace engine

namespace game {

class FallingObject;

class FeverTimeEOLMConfig : public Asset {
public:
  AssetReference m_feverTimeCloudAssetRef, m_feverTimeCoinAssetRef, m_feverTimeGemAssetRef, m_feverTimeHoleVFXAssetRef;
  int m_feverTimeHoleLevel = 10;  // at least
  float m_feverTimeHoleSpeedMultiplier = 1.75f;
  int m_totalCoins = 300, m_totalGems = 300;
  float m_minDelayToDrop = 0, m_maxDelayToDrop = 20;  // seconds
  float m_timerToDropAgain = 5;                       // seconds after landing; 0: it stays
  float m_minDropHeight = 75, m_maxDropHeight = 200;
  float m_directionalLightIntensity = 0.2f;
  int m_instantiatedCoinsEachFrameDuringTransition = 3, m_instantiatedGemsEachFrameDuringTransition = 3;
  std::string m_feverTimeStartSound;  // its key
  float GetRandomDropHeight() const, GetRandomDelayToDrop() const;
  void Describe(Fields&) override;
};

// From where it rains.
class FeverTimeCloud : public Component {
public:
  std::vector<Ref<Transform>> m_spawnPoints;
  Ref<Transform> m_coinsParent;
  void ShuffleSpawnPoints();
  void Describe(Fields&) override;
};

// Once the goals are done, coins and gems rain for some seconds on a big and fast hole.
class FeverTimeEndOfLevelMechanicHandler : public BaseEndOfLevelMechanicHandler {
public:
  explicit FeverTimeEndOfLevelMechanicHandler(Ref<FeverTimeEOLMConfig> config) : m_feverTimeEOLMConfig(std::move(config)) {}
  Ref<FeverTimeEOLMConfig> Config() const { return m_feverTimeEOLMConfig; }
  bool CanStart() const override;
  bool IsHalfTimeAllowed() const override { return !m_stageCompleted; }
  bool IsLevelUpForbidden() const override { return m_isRaining; }
  std::string TitleId() const override { return "TXT_FEVER_TIME_TITLE"; }
  void OnGameTick() override;
  void OnEndOfLevelMechanicEnded() override;
  void AddAdditionalScores(Json& scores) override;
  void Dispose() override;

protected:
  Task<> ShowKeepGoingScreenWhenPossible(Token) override;
  void OnEndOfLevelMechanicAnimationFinished() override;

private:
  void FeverTimeInit();
  Task<> SpawnFeverTimeCloudAndRainingObjects(Token);
  Ref<FeverTimeEOLMConfig> m_feverTimeEOLMConfig;
  CancelSource m_spawnCloudAndCoinsCTS;
  bool m_isRaining = false;
  int m_coinsCollectedWhenFeverTimeStarted = 0, m_gemsCollectedWhenFeverTimeStarted = 0;
};

// A coin or gem that falls from the sky, and again when nobody took it.
class FeverRainingObject : public Component, public ContactListener {
public:
  void OnStarted() override;
  void OnPhysicsStep() override;
  void OnContact(const Contact&) override;
  void Describe(Fields&) override;

private:
  Task<> Drop();
  Task<> DropAgain();
  void LiftToDropHeight();
  void Appear();
  void ShowFalling(bool falling);
  Ref<FallingObject> m_fallingObject;
  Ref<RigidBody> m_rigidbody;
  Ref<Transform> m_look;
  Ref<TrailRenderer> m_trailRenderer;
  Ref<SceneObject> m_hitParticles, m_trailParticles;
  Ref<FeverTimeEOLMConfig> m_feverTimeConfig;  // none: it doesn't rain here
  bool m_hasCollided = false;
};

}  // namespace game

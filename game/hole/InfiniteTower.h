#pragma once
#include "engine/base/Event.h"
#include "engine/physics/ContactListener.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class GameSessionService;
class Hole;

// A tower without end. It waits for a hole that is big enough, then sinks into it, and is lifted by one floor whenever one has gone,
// until it is told to end.
class InfiniteTower : public Component, public ContactListener {
public:
  Ref<game::Hole> Hole;  // the player's; none: nothing happens
  Ref<Sprite> Picture;   // announces it
  Event<> OnFakeEat, OnFakeTowerStartsFalling, OnTopEaten, OnForceFinishInfiniteTower;
  int HoleLevelRequired() const { return m_playerLevelRequiredToEatTower; }
  void SetPlayerLevelRequiredToEatTower(int level) { m_playerLevelRequiredToEatTower = level; }
  bool IsFalling() const { return m_falling; }
  int FloorCount() const { return int(m_fakeTowers.size()); }
  void End() { m_isEnding = true; }  // the floors that stand are its last, and its top follows them
  void DEBUG_ForceFinishInfiniteTower();

  void OnCreated() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnContact(const Contact&) override;
  void Describe(Fields&) override;

private:
  bool IsAboveHole() const;
  void StartFalling();
  int m_playerLevelRequiredToEatTower = 15;
  std::vector<Ref<Transform>> m_fakeTowers;  // all that look alike, the lowest first
  Ref<SceneObject> m_fallingVFX;             // optional
  Ref<Transform> m_floatingCylinderTransform;
  Ref<RigidBody> m_rigidbody;
  bool m_falling = false, m_isEnding = false, m_isFinished = false;
  size_t m_floorsGone = 0;       // for good
  float m_towerFloorHeight = 0;  // 0: there is nothing to repeat
  Ptr<GameSessionService> m_gameSessionService;
};

}  // namespace game

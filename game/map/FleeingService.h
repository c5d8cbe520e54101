#pragma once
#include "engine/physics/TriggerListener.h"
#include "game/core/IService.h"
#include "game/map/MovableAnimation.h"
#include "game/system/RemoteConfig.h"

namespace game {

class GameSessionService;

struct FleeingRemoteConfig : RemoteConfig {
  bool Enabled = true;
  void Describe(Fields&) override;
};

struct FleeingReaction {
  MoveAnimation m_animation;
  float m_runSpeed = 5;
  void Describe(Fields&);
};

class FleeingConfig : public Asset {
public:
  int m_minimumHoleLevel = 2;
  float m_steeringUpdateSpeed = 0.01f;  // seconds
  int m_updatesPerIteration = 15;       // so many are steered at once
  float m_triggerMinSize = 1.1f, m_triggerMaxSize = 1.4f, m_triggerMinHeight = 5,
        m_triggerMaxHeight = 6;  // in the hole's widths; at its first and last level
  float m_edgeLookaheadDistance = 2, m_groundCheckRayLength = 5, m_avoidanceDistance = 2;
  float m_rotationSpeed = 2, m_raycastHeight = 0.5f;
  std::vector<int> m_avoidanceLayer;  // what they run round
  MoveAnimation m_jumpAnimation;
  float m_jumpHeight = 5, m_jumpForwardForce = 3, m_jumpDuration = 0.5f;
  Ref<SceneObject> m_splashEffectPrefab;
  float m_effectLifetime = 2;
  std::vector<FleeingReaction> m_reactions;  // one is drawn for each person
  void Describe(Fields&) override;
};

class HoleTriggerFleeingPeople;

// People run away from the player's hole, round what stands in their way, and into the sea.
class FleeingService : public Object, public virtual IService {
public:
  FleeingService(Ptr<GameSessionService>, Ref<FleeingConfig>);
  void Dispose() override;
  void RegisterFallingObject(FallingObject&);
  void UnregisterFallingObject(FallingObject&);
  bool IsRegistered(const FallingObject&) const;

private:
  struct FleeingCharacterReference {
    Ref<game::FallingObject> FallingObject;
    FleeingReaction Reaction;
    Vec3 m_targetDirection;
    bool m_hasGroundAhead = true;
    int m_waited = 0;  // for his turn to be steered
  };
  void Activate();
  void UpdateTriggerSize(int level);
  Task<> Move(Token);
  Task<> Steer(Token);
  bool HasGroundAhead(Vec3 position, Vec3 forward) const;
  void FindWalls();
  Vec3 WallBefore(Vec3 person, Vec3 step) const;
  Vec3 ObstacleAhead(const Transform& person) const;
  void SteerFallingObject(FleeingCharacterReference&) const;
  void FallIntoSea(FallingObject&);
  Task<> Drop(Ref<FallingObject>, Token);
  Ptr<GameSessionService> m_gameSessionService;
  Ref<FleeingConfig> m_config;
  Ref<Hole> m_currentHole;
  Ref<Collider> m_fleeTrigger;
  std::vector<FleeingCharacterReference> m_fleeing;
  std::vector<std::pair<Ref<FallingObject>, Ref<MeshRenderer>>> m_houses;
  std::vector<Bounds> m_walls;
  CancelSource m_cts;
};

// Round the player's hole: whoever comes near flees.
class HoleTriggerFleeingPeople : public Component, public TriggerListener {
public:
  Ref<FleeingService> m_fleeingService;
  void OnTriggerEnter(Collider& other) override;
};

}  // namespace game

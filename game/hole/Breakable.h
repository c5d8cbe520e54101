#pragma once
#include "engine/base/Wait.h"
#include "engine/physics/ContactListener.h"
#include "engine/physics/PhysicsMaterial.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

class FallingObject;
class FallingObjectsStack;

// How fragile things are. Forces are impulses by their own mass; angles are 1 for upright and 0 for lying.
struct BreakableObjectsConfig {
  float m_holeForceThreshold = 15, m_holeAngleThreshold = 0.9f, m_instantBreakOnHitHoleWithAngle = 0.65f;
  float m_groundForceThreshold = 1, m_instantBreakOnHitGroundWithAngle = 0.1f;
  float m_worldForceThreshold = 4, m_minMassTolerance = 15;
  bool m_requireVisibleOnScreen = true, m_requireNotTransparent = true, m_breakOnEnterHole = false;
  float m_minForceThreshold = 1, m_angleCheckInterval = 0.2f;
  int m_instantiationsPerFrame = 1;
  Ref<PhysicsMaterial> m_physicsMaterial;  // of the pieces
  bool m_logCollisions = false, m_logBreaks = false;
  void Describe(Fields&);
};

// Breaks into pieces when it is hit hard, lands badly or tips over.
class Breakable : public Component {
public:
  static constexpr float SettlingDelaySeconds = 5;  // first it comes to rest
  void Initialize(FallingObject&, Ref<FallingObjectsStack> replacement, const BreakableObjectsConfig&);
  void EvaluateCollision(const Contact&);
  void OnEaten() { m_canBreak = false; }
  bool CanBreak() const;
  void Break();
  void OnDisabled() override;

private:
  float Uprightness() const;
  void OnStartsFalling();
  void StartAngleCheckLoop();
  Task<> Settle();
  Task<> CheckAngle();
  Ref<FallingObjectsStack> m_cachedReplacement;
  Ref<FallingObject> m_fallingObject;
  BreakableObjectsConfig m_config;
  bool m_isBroken = false, m_canBreak = false;
};

}  // namespace game

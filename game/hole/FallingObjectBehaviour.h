#pragma once
#include "engine/base/Event.h"
#include "engine/base/Task.h"
#include "engine/base/Token.h"
#include "engine/physics/Collider.h"

namespace game {
using namespace engine;

class Referee;
class FallingObject;
class Hole;

// Carries out the capture of one falling object: whose it is, that it is counted once, and what becomes of it.
class FallingObjectBehaviour : public Component {
public:
  static constexpr float DEFAULT_DISABLE_OBJECT_DELAY = 3;
  Event<FallingObjectBehaviour&> OnDisableCompleted;  // it has been removed
  Event<Hole&> Eaten;                                 // once, by the hole that gets it
  Ref<Hole> SwallowingHole;                           // into which it falls

  Ref<game::FallingObject> FallingObject() const { return m_fallingObject; }
  bool IsDestroyed() const { return m_isDestroyed; }  // counted
  Ref<Hole> CollectorHole() const { return m_collectorHole; }
  Ref<Transform> GetTargetTransform() const { return transform; }
  void SetGameManager(Ref<Referee> manager) { m_gameManager = manager; }
  void SetFallingObject(Ref<game::FallingObject> fallingObject) { m_fallingObject = fallingObject; }

  bool RaiseFallingStateChanged(bool falling, Hole& triggerHole);  // true: it changed
  void Collect(Hole&);
  void ForceHole(Hole&);  // as Collect, but silent and over whoever had it
  void ReplaceSwallowingHole(Hole&);
  void IgnoreHolePhysicsCollisions(Hole&, bool ignore);  // passes through its walls and floor
  void ClearIgnoreHolePhysicsCollisions();
  void ClearHoleReferences();
  void DisableObjectIfNeeded(Ref<Collider>);  // in the destroy zone
  void SetCollidersActive(bool active);
  bool IsValidTarget(int holeLevel) const;  // for a rival of that level

  virtual void DisableObject(float delay);       // counts it, and removes it some seconds later
  virtual void ForceDisableObject(float delay);  // the same; 0: removes it inside the call
  virtual void HandleOnDisableCompleted();       // the removal

  void OnCreated() override;

protected:
  bool Count();  // false: it was counted before
  Task<> RemoveLater(float delay, Token);
  virtual Token RemovalToken() { return Lifetime(); }
  void BeginAnew();
  void StandStill();
  int m_holeId = -1;  // who gets it; -1: nobody

private:
  Ref<Referee> m_gameManager;
  Ref<game::FallingObject> m_fallingObject;
  bool m_isDestroyed = false;
  Ref<Hole> m_collectorHole;
  std::vector<Ref<Hole>> m_ignoredHolesForPhysics;
};

// Is gone for good.
class DestroyableFallingObject : public FallingObjectBehaviour {
public:
  void HandleOnDisableCompleted() override;
};

// Is put aside until it is used again.
class BreakableFallingObjectBehaviour : public FallingObjectBehaviour {
public:
  void HandleOnDisableCompleted() override;
  void OnEnabled() override;
  void OnDisabled() override { m_disableCts.Cancel(); }

protected:
  Token RemovalToken() override;

private:
  CancelSource m_disableCts;
};

// The same for whoever moves about.
class DeactivableFallingObject : public BreakableFallingObjectBehaviour {
public:
  static Event<DeactivableFallingObject&, int>& onDisabled();  // with the hole's id
  void DisableObject(float delay) override;
};

// Stands in its place again half a minute later.
class RespawnableFallingObject : public FallingObjectBehaviour {
public:
  static constexpr float DELAY_TO_RESPAWN = 30;
  void HandleOnDisableCompleted() override;
  void OnStarted() override;

private:
  Task<> Respawn();
  Vec3 m_savedPosition{0};
  Quat m_savedRotation = glm::identity<Quat>();
};

}  // namespace game

#pragma once
#include "engine/render/ParticleSystem.h"
#include "game/ui/Pool.h"
#include "game/ui/PoolObject.h"

namespace game {

// A particle effect that goes back to its pool when it has stopped.
class PoolableParticle : public Component, public IPoolable {
public:
  Event<Ref<PoolableParticle>> OnGoBackToPool;
  Ref<ParticleSystem> Particles;

private:
  void OnConstruct() override;
  void OnRecycle() override { OnGoBackToPool.Raise(this); }
  Pool _pool;
};

// Plays such effects at its own place.
class PoolableParticleHolder : public Component {
public:
  void TriggerParticle();
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void StopTracking(Ref<PoolableParticle>);
  Ref<PoolableParticle> _particle;
  bool _syncParticleWithActiveState = false;  // one plays as soon as it is enabled, all end when it is disabled
  Pool _pool;
  std::vector<Ref<PoolableParticle>> _activeParticles;
};

}  // namespace game

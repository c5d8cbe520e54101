/*
 * Lends particle effects from a pool, plays them at the holder and takes them back when they stop.
 * In sync mode the holder also tracks what it plays: an effect that goes back raises
 * OnGoBackToPool, and StopTracking forgets it.
 */
#include "game/ui/PoolableParticle.h"

namespace game {

void PoolableParticle::OnConstruct() {
  Particles = Get<ParticleSystem>();
  // OnConstruct is told once for a built copy, so lending it again adds no second listener.
  Particles->stopped.Add(this, [this] { _pool.Destroy(Ref<PoolableParticle>(this)); });
}

void PoolableParticleHolder::TriggerParticle() {
  const Ref<PoolableParticle> particle = _pool.Instantiate(_particle, {.parent = transform});
  particle->transform->SetLocalPosition(Vec3(0));
  particle->transform->SetLocalRotation(Quat(1, 0, 0, 0));
  particle->Particles->Play();
  if (!_syncParticleWithActiveState) return;
  _activeParticles.push_back(particle);
  particle->OnGoBackToPool.Add(this, &PoolableParticleHolder::StopTracking);
}

void PoolableParticleHolder::StopTracking(Ref<PoolableParticle> particle) {
  std::erase(_activeParticles, particle);
  particle->OnGoBackToPool.Remove(this, &PoolableParticleHolder::StopTracking);
}

void PoolableParticleHolder::OnEnabled() {
  if (_syncParticleWithActiveState) TriggerParticle();
}

void PoolableParticleHolder::OnDisabled() {
  // Goes through a copy of the list, since Destroy leads to StopTracking, which erases from the
  // list itself.
  for (const Ref<PoolableParticle>& particle : std::vector(_activeParticles))
    if (particle) _pool.Destroy(particle);
  _activeParticles.clear();
}

void PoolableParticleHolder::Describe(Fields& fields) { fields(NAMED(_particle))(NAMED(_syncParticleWithActiveState)); }

}  // namespace game

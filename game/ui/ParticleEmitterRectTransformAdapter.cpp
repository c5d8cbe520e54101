/*
 * Fits the particle area to the rectangle and restarts a playing emitter, so no particles from the
 * old area remain.
 */
#include "game/ui/ParticleEmitterRectTransformAdapter.h"

namespace game {

void ParticleEmitterRectTransformAdapter::AdaptParticleEmitterToRectTransform() {
  const Ref<UIParticles> particles = Get<UIParticles>();
  if (!particles) return;
  particles->area = Rectangle().Size();
  if (!particles->IsPlaying()) return;
  particles->Stop();
  particles->Clear();
  particles->Play();
}

}  // namespace game

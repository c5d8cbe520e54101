/*
 * Moves a burst of coins as plain structs in one vector and draws them as quads of a single mesh.
 * Trigger fills the vector; each frame then starts coins, moves those under way and scales the
 * target. The coins from m_activeStartIndex up to m_activeCount are in flight, and a coin goes
 * from Exploding through Waiting to Collecting. Trigger needs source and target to be set.
 */
#include "game/ui/ZorbelCurrencyExplosion.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/render/Sprite.h"

namespace game {

// The clamp cuts off eases that overshoot, so nothing passes its end point.
static float Eased(Ease ease, float progress) { return std::clamp(Evaluate(ease, progress, 0, 0), 0.f, 1.f); }

void ZorbelCurrencyExplosion::Trigger(int amount, Ref<RectTransform> from, Ref<RectTransform> to) {
  source = std::move(from);
  target = std::move(to);
  Trigger(amount);
}

void ZorbelCurrencyExplosion::Trigger(int amount, Ref<RectTransform> targetTransform) {
  Trigger(amount, source, std::move(targetTransform));
}
void ZorbelCurrencyExplosion::TriggerFrom(int amount, Ref<RectTransform> from) { Trigger(amount, std::move(from), target); }

void ZorbelCurrencyExplosion::Trigger(int count) {
  // Both places are read once, so coins under way don't follow a source or target that moves.
  m_sourceLocalPosition = Rectangle().FromScreen(source->Position());
  m_targetLocalPosition = Rectangle().FromScreen(target->Position());
  m_particles.assign(std::max(count, 0), {.Point = m_sourceLocalPosition});
  for (CurrencyParticle& particle : m_particles) particle.ExplodeDestination = RandomDestination();
  m_activeStartIndex = m_activeCount = 0;
  m_explodeIntervalTimer = explodeInterval;
}

Vec2 ZorbelCurrencyExplosion::RandomDestination() const {
  const float distance = Random::Range(explodeDistanceRange.x, explodeDistanceRange.y);
  const float angle = glm::radians(Random::Range(explodeAngleRange.x, explodeAngleRange.y));
  // Sine goes to x and cosine to y, which puts 0 degrees at the top: 90 degrees at distance 60
  // gives (60, 0).
  return m_sourceLocalPosition + distance * Vec2(std::sin(angle), std::cos(angle));
}

void ZorbelCurrencyExplosion::OnFrame() {
  Emit();
  // The size is checked again at each step because a listener called from Move may trigger a burst
  // of another size.
  for (int i = m_activeStartIndex; i < m_activeCount && i < int(m_particles.size()); ++i) Move(m_particles[i], i);
  if (m_doScale) PunchTarget();
}

// Starts at most one coin a frame, however short the interval, unless it is 0 or less, when all
// start at once. At 0.01 s and frames of 0.016 s the first coin starts in the second frame, then
// one in each.
void ZorbelCurrencyExplosion::Emit() {
  const int count = int(m_particles.size());
  if (explodeInterval <= 0) m_activeCount = count;
  if (m_activeCount == count) return;
  if (m_explodeIntervalTimer <= 0) {
    m_explodeIntervalTimer = explodeInterval;
    ++m_activeCount;
  }
  m_explodeIntervalTimer -= Time::delta;
}

void ZorbelCurrencyExplosion::Move(CurrencyParticle& particle, int index) {
  const float time = particle.Duration;
  particle.Duration += Time::delta;
  switch (particle.State) {
    case ParticleState::Exploding:
      if (time < explodeDuration) {
        const float progress = time / explodeDuration;
        particle.Point = glm::mix(m_sourceLocalPosition, particle.ExplodeDestination, Eased(explodeEaseType, progress));
        // A curve value of 1 gives 256, which would wrap to 0 in a byte; the clamp makes it 255.
        particle.Alpha = uint8_t(std::clamp(alphaCurve.Evaluate(progress) * 256, 0.f, 255.f));
        return;
      }
      particle.State = ParticleState::Waiting;
      particle.Alpha = 0;
      // Collecting sets out from where the coin really stands, so it doesn't jump.
      particle.CollectPoint = particle.Point;
      // With an interval of 0.05, coin 3 waits 0.15 s.
      particle.CollectDuration = collectInterval * float(index);
      break;
    case ParticleState::Waiting:
      if (time < particle.CollectDuration) return;
      particle.State = ParticleState::Collecting;
      break;
    case ParticleState::Collecting:
      if (time < collectDuration) {
        particle.Point = glm::mix(particle.CollectPoint, m_targetLocalPosition, Eased(collectEaseType, time / collectDuration));
        return;
      }
      // Moving the start by one relies on coins arriving in the order of their index.
      ++m_activeStartIndex;
      m_doScale = true;
      m_scaleTimer = 0;
      // Raised last: a new Trigger resets the indices and refills the vector, after which particle
      // must not be touched.
      ObjectComplete.Raise();  // whoever hears it may trigger anew
      return;
  }
  // Reached only on a change of state, whose time then counts from 0.
  particle.Duration = 0;
}

void ZorbelCurrencyExplosion::PunchTarget() {
  if (m_scaleTimer < targetScaleDuration) {
    const float scale = glm::mix(targetScale, 1.f, Eased(targetScaleEase, m_scaleTimer / targetScaleDuration));
    target->SetLocalScale({scale, scale, 0});
    m_scaleTimer += Time::delta;
    return;
  }
  m_doScale = false;
  target->SetLocalScale({1, 1, 0});
  // Waits for the last swelling to end. After a new Trigger the count is 0 until a coin starts, so
  // nothing is raised then.
  if (m_activeCount > 0 && m_activeCount == m_activeStartIndex) ExplosionComplete.Raise(this);
}

void ZorbelCurrencyExplosion::Draw(UIMesh& mesh) {
  const Rect uv = sprite ? sprite->Uv() : Rect();
  mesh.texture = sprite ? sprite->texture : nullptr;  // it has one only now
  for (int i = m_activeStartIndex; i < m_activeCount; ++i) {
    const CurrencyParticle& particle = m_particles[i];
    const Color tint{color.r, color.g, color.b, float(particle.Alpha) / 255};
    mesh.Quad({particle.Point.x - size, particle.Point.y - size, size * 2, size * 2}, uv, tint);
  }
}

void ZorbelCurrencyExplosion::Describe(Fields& fields) {
  Image::Describe(fields);
  fields(NAMED(source))(NAMED(target))(NAMED(size))(NAMED(explodeInterval))(NAMED(explodeDistanceRange))(NAMED(explodeAngleRange));
  fields(NAMED(explodeDuration))(NAMED(explodeEaseType))(NAMED(alphaCurve))(NAMED(collectInterval))(NAMED(collectDuration));
  fields(NAMED(collectEaseType))(NAMED(targetScale))(NAMED(targetScaleDuration))(NAMED(targetScaleEase));
  // The cast picks the overload with the count alone out of the three named Trigger.
  fields.Operation<static_cast<void (ZorbelCurrencyExplosion::*)(int)>(&ZorbelCurrencyExplosion::Trigger)>("Trigger");
}

}  // namespace game

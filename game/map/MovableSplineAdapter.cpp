/*
 * Puts movables on their spline paths. MovablePrespawn chooses a place, a sideways offset and a
 * path, and the adapter passes them on to the SplineFollower it fetched in OnCreated, so that has
 * to run first. Once the movable has been placed, its trail is held back for a moment and its
 * animation is initialised.
 */
#include "game/map/MovableSplineAdapter.h"

#include <cmath>

#include "engine/base/Random.h"
#include "game/hole/FallingObject.h"
#include "game/map/MovableAnimation.h"

namespace game {

void MovableSplineAdapter::OnCreated() {
  _splineController = Get<SplineFollower>();
  if (const Ref<FallingObject> thing = Get<FallingObject>()) thing->IsMovable = true;
}

void MovableSplineAdapter::SetSpline(Ref<Spline> spline) {
  _cachedSpline = spline;
  _splineController->SetPath(spline);
}

void MovableSplineAdapter::SetSpeed(float speed) {
  // Zero counts as backwards too: -2 gives backward with speed 2, and 0 gives backward with speed
  // 0.
  _splineController->backward = speed <= 0;
  _splineController->speed = std::abs(speed);
}

void MovablesTrailHandler::Describe(Fields& f) { f(NAMED(m_trailRenderer)); }

void MovablesTrailHandler::ResetTrail() {
  m_trailRenderer->emitting = false;
  m_cts.Renew({Lifetime()});
  Start(EmitLater(m_cts));
}

Task<> MovablesTrailHandler::EmitLater(Token token) {
  // 100 / 1000. is 0.1 s; the floating divisor keeps the division from truncating to 0.
  if (!co_await Quietly(Delay(TrailEnableDelayMs / 1000., Clock::Scaled, token))) m_trailRenderer->emitting = true;
}

void MovablePrespawn::OnStarted() {
  const Ref<MovableSplineAdapter> adapter = Get<MovableSplineAdapter>();
  adapter->SetInitialPosition(m_randomInitialPosition ? Random::Range(0.f, 1.f) : m_initialPosition);
  if (m_randomXOffset) adapter->SetXOffset(Random::Range(-5.f, 5.f));
  if (!splines.empty()) adapter->SetSpline(splines[Random::Range(0, int(splines.size()))]);
  if (const Ref<MovablesTrailHandler> trail = object->GetBelow<MovablesTrailHandler>()) trail->ResetTrail();
  if (const Ref<MovableAnimation> animation = Get<MovableAnimation>()) animation->OnInit();
}

void MovablePrespawn::Describe(Fields& f) {
  f(NAMED(m_randomXOffset))(NAMED(m_randomInitialPosition))(NAMED(m_initialPosition))(NAMED(splines));
}

}  // namespace game

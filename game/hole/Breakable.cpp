/*
 * Swaps a whole object for its prepared pieces when it is hit hard enough or tips too far.
 * Initialize ties it to a falling object and starts the settling wait. After that, contacts given
 * to EvaluateCollision, the optional check at the start of a fall and the tilt loop all ask
 * CanBreak before they call Break. Break checks nothing itself, so a new caller must ask first.
 */
#include "game/hole/Breakable.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/core/EditorConstants.h"
#include "game/core/VectorExtensions.h"
#include "game/feel/HapticFeedback.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/TransparencyManager.h"

namespace game {

void BreakableObjectsConfig::Describe(Fields& f) {
  f(NAMED(m_holeForceThreshold))(NAMED(m_holeAngleThreshold))(NAMED(m_instantBreakOnHitHoleWithAngle))(NAMED(m_groundForceThreshold));
  f(NAMED(m_instantBreakOnHitGroundWithAngle))(NAMED(m_worldForceThreshold))(NAMED(m_minMassTolerance))(NAMED(m_requireVisibleOnScreen));
  f(NAMED(m_requireNotTransparent))(NAMED(m_breakOnEnterHole))(NAMED(m_minForceThreshold))(NAMED(m_angleCheckInterval))(
      NAMED(m_instantiationsPerFrame));
  f(NAMED(m_physicsMaterial))(NAMED(m_logCollisions))(NAMED(m_logBreaks));
}

void Breakable::Initialize(FallingObject& fallingObject, Ref<FallingObjectsStack> replacement, const BreakableObjectsConfig& config) {
  m_fallingObject = &fallingObject;
  m_cachedReplacement = replacement;
  m_config = config;
  if (config.m_breakOnEnterHole) fallingObject.OnFallingObjectStartsFalling.Add(this, &Breakable::OnStartsFalling);
  fallingObject.OnFallingObjectStartsFalling.Add(this, &Breakable::StartAngleCheckLoop);
  Start(Settle());
}

void Breakable::OnDisabled() {
  if (!m_fallingObject) return;
  m_fallingObject->OnFallingObjectStartsFalling.Remove(this, &Breakable::OnStartsFalling);
  m_fallingObject->OnFallingObjectStartsFalling.Remove(this, &Breakable::StartAngleCheckLoop);
}

// Quietly yields true for a cancelled wait, so only a delay that ran to its end allows breaking.
Task<> Breakable::Settle() {
  if (!co_await Quietly(Delay(SettlingDelaySeconds, Clock::Scaled, Lifetime()))) m_canBreak = true;
}

// The height of the turned up axis is the cosine of the tilt: 60 degrees gives 0.5. The absolute
// value makes upside down count as upright.
float Breakable::Uprightness() const { return std::abs((transform->Rotation() * Vec3(0, 1, 0)).y); }

bool Breakable::CanBreak() const {
  if (!m_cachedReplacement || m_isBroken || !m_canBreak) return false;
  if (m_fallingObject->JoinedBounds().center.y < 0) return false;  // below the rim nobody would catch its pieces
  const Ref<TransparencyManager> glass = TransparencyManager::Instance();
  if (m_config.m_requireNotTransparent && glass && glass->IsTransparent(*object)) return false;
  return !m_config.m_requireVisibleOnScreen || VectorExtensions::IsInCameraView(transform->Position(), Camera::Main());
}

void Breakable::OnStartsFalling() {
  if (CanBreak()) Break();
}

void Breakable::StartAngleCheckLoop() {
  // It removes itself so that a later fall does not start a second loop beside the first.
  m_fallingObject->OnFallingObjectStartsFalling.Remove(this, &Breakable::StartAngleCheckLoop);
  Start(CheckAngle());
}

Task<> Breakable::CheckAngle() {
  const Token life = Lifetime();
  while (!m_isBroken && !co_await Quietly(Delay(m_config.m_angleCheckInterval, Clock::Scaled, life)))
    if (CanBreak() && Uprightness() <= m_config.m_instantBreakOnHitGroundWithAngle) Break();
}

void Breakable::EvaluateCollision(const Contact& contact) {
  if (!CanBreak()) return;
  // Dividing by the mass lets one threshold serve light and heavy things: an impulse of 40 on a
  // mass of 2 counts as 20.
  const float force = glm::length(contact.impulse) / m_fallingObject->RB->mass, uprightness = Uprightness();
  // Lighter touches end here, so even the angle rules below need more force than this minimum.
  if (force <= m_config.m_minForceThreshold) return;
  const Transform* above = contact.collider.transform->RawParent();
  bool breaks = false;
  float threshold = m_config.m_worldForceThreshold;
  if (above && above->object->tag == EditorConstants::Tags::HOLE_MOVE) {
    threshold = m_config.m_holeForceThreshold;
    // By default a force of 20 breaks it at an uprightness of 0.9 or less; at 0.65 or less, any
    // force that got this far does.
    breaks =
        (force > threshold && uprightness <= m_config.m_holeAngleThreshold) || uprightness <= m_config.m_instantBreakOnHitHoleWithAngle;
  } else if (contact.collider.object->tag == EditorConstants::Tags::INFINITE_TOWER_GROUND) {
    threshold = m_config.m_groundForceThreshold;
    breaks = force > threshold || uprightness <= m_config.m_instantBreakOnHitGroundWithAngle;
  } else {
    // A collider without a body breaks nothing here, and neither does a body too light for the
    // tolerance, however fast.
    breaks = contact.body && force > threshold && contact.body->mass > m_config.m_minMassTolerance;
  }
  if (m_config.m_logCollisions)
    Log::Write(LogType::Log,
               Format("[Breakable] {0} | force: {1:F2} / threshold: {2:F2} | tilt: {3}° | collider: {4} (parent: {5}) | breaks: {6}",
                      object->name, force, threshold, uprightness, contact.collider.object->name, above ? above->object->name : "none",
                      breaks ? "True" : "False"));
  if (breaks) Break();
}

void Breakable::Break() {
  // Set first, so that CanBreak refuses any contact or tilt check that comes during the swap.
  m_isBroken = true;
  if (m_config.m_logBreaks) {
    const Vec3 place = transform->Position();
    Log::Write(LogType::Log, Format("[Breakable] {0} broke at ({1:F2}, {2:F2}, {3:F2})", object->name, place.x, place.y, place.z));
  }
  const Ref<Transform> pieces = m_cachedReplacement->transform;
  // The parent comes before the scale, because a local scale is relative to it.
  if (transform->Parent()) pieces->SetParent(transform->Parent());
  pieces->SetPose(transform->Position(), transform->Rotation());
  pieces->SetLocalScale(transform->LocalScale());
  pieces->object->SetActive(true);
  // The pieces may wait as a kinematic stack; this lets them drop.
  m_cachedReplacement->UnlinkFallingObjects();
  m_fallingObject->Behaviour->ForceDisableObject(0);
  HapticFeedback::OnBreakableObjectBreak();
}

}  // namespace game

/*
 * Finds objects wedged in a hole and frees them in stages. The trigger's enter and exit events
 * feed Watch and Release, which maintain m_trackedObjects; Monitor wakes every m_updateInterval,
 * lets LookAtAll update two timers per entry, and then runs Unblock and ForceEat on them.
 * StuckDuration leads to a bounce and later a spit, while TimeInHole leads to shrinking the object
 * away. Init must run first, as it supplies the hole, trigger and configs that the rest reads.
 */
#include "game/hole/HoleUnblocker.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleController.h"
#include "game/hole/HoleTrigger.h"
#include "game/levels/LevelsService.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

void HoleUnblocker::Init(Hole& hole, HoleTrigger& trigger) {
  m_parentHole = &hole;
  m_parentTrigger = &trigger;
  m_remoteConfig = ABTestLoader::GetRemoteConfig<UnblockerConfig>();
  Ptr<GameConfigsService> configs;
  if (ServiceLocator::TryGetSceneService(configs)) m_localConfig = configs->HoleUnblockerConfig;
  // Subscribed even where unblocking is switched off, so the summary still goes out at the end of
  // a game, then with no stuck objects in it.
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<GameFinishedSignal>(this, &HoleUnblocker::OnGameFinished);
  Begin();
}

bool HoleUnblocker::IsEnabled() const { return m_localConfig && m_localConfig->m_enabled && m_remoteConfig->Enabled && EnabledDebug; }

void HoleUnblocker::OnEnabled() {
  if (m_parentHole) Begin();  // it was off while the hole was dead
}

void HoleUnblocker::Begin() {
  if (!m_localConfig || !m_localConfig->m_enabled || !m_remoteConfig->Enabled) return;
  m_parentTrigger->OnTriggerEnterForLocalPlayer.Add(this, &HoleUnblocker::Watch);
  m_parentTrigger->OnTriggerExitForLocalPlayer.Add(this, &HoleUnblocker::Release);
  m_monitoring.Renew({Lifetime()});
  Start(Monitor(m_monitoring));
}

// Undoes Begin. The timers go with the list, but the analytics records stay, as OnGameFinished
// still reads them.
void HoleUnblocker::OnDisabled() {
  m_monitoring.Cancel();
  if (!m_parentHole) return;
  m_parentTrigger->OnTriggerEnterForLocalPlayer.Remove(this, &HoleUnblocker::Watch);
  m_parentTrigger->OnTriggerExitForLocalPlayer.Remove(this, &HoleUnblocker::Release);
  m_trackedObjects.clear();
}

float HoleUnblocker::GetHoleYPosDepth() const {
  return glm::mix(m_localConfig->m_minHoleLevelYDepth, m_localConfig->m_maxHoleLevelYDepth, m_parentHole->LevelLerp());
}
float HoleUnblocker::GetCurrentMovementMinimum() const {
  return glm::mix(m_localConfig->m_minHoleLevelMovementDelta, m_localConfig->m_maxHoleLevelMovementDelta, m_parentHole->LevelLerp());
}
float HoleUnblocker::HoleHeight() const { return m_parentHole->HoleMovementTransform()->Position().y; }

// At level 5 the defaults accept sizes from 2 up, since 5 - 2 = 3 is still allowed. Nothing caps
// the size above, so objects too big for the hole pass too.
bool HoleUnblocker::IsValid(const Ref<FallingObject>& object) const {
  return object && object->object->IsActive() && m_localConfig->m_minObjectSize < object->SizeRequired &&
         m_parentHole->Level - object->SizeRequired <= m_localConfig->m_maxSizeDifference;
}

void HoleUnblocker::Tell(const std::string& text) const {
  if (m_localConfig->m_enableLogging) Log::Write(LogType::Log, "[HoleUnblocker] " + text);
}

void HoleUnblocker::Watch(FallingObject& object) {
  const Ref<FallingObject> watched = &object;
  // An object keeps one entry however often it enters; a second one would be bounced twice in a
  // round.
  for (const FallingObjectStuckReference& stuck : m_trackedObjects)
    if (stuck.FallingObject == watched) return;
  if (!IsValid(watched)) return;
  const float lowest = object.JoinedBounds().Min().y;
  Tell(Format("Tracking {0} | Initial Y: {1}", object.object->name, lowest));
  m_trackedObjects.push_back({watched, lowest});
}

void HoleUnblocker::Release(FallingObject& object) {
  const auto place = std::find_if(m_trackedObjects.begin(), m_trackedObjects.end(),
                                  [&](const FallingObjectStuckReference& stuck) { return stuck.FallingObject == &object; });
  if (place == m_trackedObjects.end()) return;
  // The unbroken stuck time at this moment counts, not a sum over the whole stay. It is read
  // before the erase below, which destroys the entry.
  if (m_remoteConfig->TrackAnalytics && place->StuckDuration >= m_remoteConfig->AnalyticsStuckTimeThreshold)
    m_analyticsTrackedObjects.push_back({object.object->name, m_parentHole->Level, place->StuckDuration});
  m_trackedObjects.erase(place);
  object.ResetColliderMaterials();
  Tell("Untracking " + object.object->name);
}

Task<> HoleUnblocker::Monitor(Token token) {
  while (!co_await Quietly(Delay(m_localConfig->m_updateInterval, Clock::Scaled, token))) {
    if (EnabledDebug) LookAtAll();
    Unblock();
    if (m_localConfig->m_forceEatEnabled) ForceEat();
  }
}

void HoleUnblocker::LookAtAll() {
  std::erase_if(m_trackedObjects, [this](const FallingObjectStuckReference& stuck) { return !IsValid(stuck.FallingObject); });
  for (FallingObjectStuckReference& stuck : m_trackedObjects) {
    const Bounds bounds = stuck.FallingObject->JoinedBounds();
    // The exchange stores the new height and returns the old one, so moved is the vertical change
    // since the last look: from -6 to -6.3 gives 0.3. Sideways motion doesn't count.
    const float lowest = bounds.Min().y, moved = std::abs(lowest - std::exchange(stuck.LastLowestY, lowest));
    const bool isStuck = lowest < HoleHeight() - GetHoleYPosDepth() && moved < GetCurrentMovementMinimum();
    if (!isStuck && stuck.StuckDuration > 1)
      Tell(Format("{0} moved vertically ({1:F4}). Resetting timer.", stuck.FallingObject->object->name, moved));
    // Counts in whole intervals: at 0.25, four stuck looks in a row make 1 second, the default
    // m_primaryDelay. One look with enough movement puts it back to 0.
    stuck.StuckDuration = isStuck ? stuck.StuckDuration + m_localConfig->m_updateInterval : 0;
    // The top of the object counts here, so it must be wholly below: at Size 2 and the default 5,
    // more than 10 under the hole. Movement doesn't reset this timer; 20 such looks at 0.25 reach
    // the default m_forceEatDelay.
    if (bounds.Max().y < HoleHeight() - m_localConfig->m_minimumYDepth * m_parentHole->Size)
      stuck.TimeInHole += m_localConfig->m_updateInterval;
  }
}

void HoleUnblocker::Unblock() {
  // Normalizing a zero vector would divide by zero, so no steering stays zero, and Bounce then
  // declines to act.
  const Vec3 steering = Steering() == Vec3(0) ? Vec3(0) : glm::normalize(Steering());
  bool bounced = false;
  for (FallingObjectStuckReference& stuck : m_trackedObjects) {
    if (stuck.StuckDuration < m_localConfig->m_primaryDelay) continue;
    if (stuck.StuckDuration >= m_localConfig->m_spitDelay) {
      if (Time::now < m_nextSpit || !m_localConfig->m_spitEnabled) break;
      m_nextSpit = Time::now + m_localConfig->m_spitCooldown;
      return Spit();
    }
    if (stuck.LastLowestY >= HoleHeight() - GetHoleYPosDepth()) continue;
    bounced |= Bounce(stuck, steering);
    if (m_localConfig->m_applyPhysicMaterial) stuck.FallingObject->SetColliderMaterials(m_localConfig->m_physicMaterial);
  }
  // Set after the loop so that several stuck objects can bounce in one round; set inside Bounce,
  // the first would block the others.
  if (bounced) m_nextBounce = Time::now + m_localConfig->m_forceApplicationCooldown;
}

bool HoleUnblocker::Bounce(FallingObjectStuckReference& stuck, Vec3 steering) {
  if (Time::now < m_nextBounce || steering == Vec3(0) || !m_localConfig->m_bounceEnabled) return false;
  const float more = m_localConfig->m_extraForcePerSecond * stuck.StuckDuration;
  // Grows with the wait: after 2 seconds the defaults give 10 + 1 * 2 = 12, and the cap stops it
  // at 20.
  const float force = std::min(m_localConfig->m_primaryForce + more, m_localConfig->m_maxBounceForce);
  RigidBody& body = *stuck.FallingObject->RB;
  // Adds to the velocity, upwards and against the steering, whatever the mass: force 12 while
  // steering along (1, 0, 0) adds (-12, 12, 0).
  body.SetVelocity(body.Velocity() + (Vec3(0, 1, 0) - steering) * force);
  Tell(Format("BOUNCE APPLIED to {0}\n- Stuck Duration: {1:F2}s\n- Mass: {2}\n- Total Force Magnitude: {3:F2}",
              stuck.FallingObject->object->name, stuck.StuckDuration, body.mass, force));
  return true;
}

void HoleUnblocker::Spit() {
  std::vector<Ref<FallingObject>> objects;
  if (m_localConfig->m_applyToAllNearby)
    objects.assign(m_parentTrigger->NearbyObjects().begin(), m_parentTrigger->NearbyObjects().end());
  else
    for (const FallingObjectStuckReference& stuck : m_trackedObjects) objects.push_back(stuck.FallingObject);
  Tell(Format("SPIT TRIGGERED - Ejecting {0} nearby objects.", objects.size()));
  for (const Ref<FallingObject>& object : objects) {
    if (!IsValid(object)) continue;
    object->ResetColliderMaterials();
    Vec3 away = object->transform->Position() - m_parentHole->HoleMovementTransform()->Position();
    away.y = 0;
    const float angle = Random::Range(0.f, 6.2831853f);
    // An object right above or below the centre has no direction away from it, so it gets a random
    // horizontal one.
    away = glm::length(away) > 0.00001f ? glm::normalize(away) : Vec3(std::cos(angle), 0, std::sin(angle));
    RigidBody& body = *object->RB;
    // Mass 2 and drag 0 give 2 * 0.275 * 1 + 10 = 10.55 with the defaults. Thrown along x, that is
    // (21.1, 10.55, 0), which replaces the old velocity instead of adding to it.
    const float speed = body.mass * m_localConfig->m_spitExtraForceMassFactor * (body.drag + 1) + m_localConfig->m_spitForce;
    body.SetVelocity((away * m_localConfig->m_spitAnglePower + Vec3(0, 1, 0)) * speed);
    Tell(Format("SPITTING {0}\n- Mass: {1}\n- Speed: {2:F2}", object->object->name, body.mass, speed));
    if (m_localConfig->m_spitSizeChange > 0 && m_localConfig->m_spitSizeChangeDuration > 0) Start(ChangeSize(object));
    HapticFeedback::OnUnblockerSpitObjectForce();
  }
  // Puts the objects back before the bounce stage; TimeInHole runs on, so a spit doesn't put off
  // ForceEat.
  for (FallingObjectStuckReference& stuck : m_trackedObjects) stuck.StuckDuration = 0;
  OnSpit.Raise();
  SoundManager::PlaySound(m_localConfig->m_spitSoundName);
}

// Jumps to the changed size and blends back: a change of 0.5 over 1 second shows 0.75 halfway. The
// scale found at the start is taken as the full one, so two runs on one object must not overlap.
Task<> HoleUnblocker::ChangeSize(Ref<FallingObject> object) {
  const Vec3 whole = object->transform->LocalScale(), changed = whole * m_localConfig->m_spitSizeChange;
  const float seconds = m_localConfig->m_spitSizeChangeDuration;
  const double start = Time::now;
  while (object && object->object->IsActive() && Time::now < start + seconds) {
    object->transform->SetLocalScale(glm::mix(changed, whole, float(Time::now - start) / seconds));
    co_await NextFrame();
  }
  // Restores the exact size, since the last blend falls short of it and the loop ends early when
  // the object goes inactive.
  if (object) object->transform->SetLocalScale(whole);
}

void HoleUnblocker::ForceEat() {
  std::erase_if(m_trackedObjects, [this](const FallingObjectStuckReference& stuck) {
    // Returning true removes the entry, so the next look doesn't start a second Shrink. An object
    // with a PooledObject is dropped from the list without being shrunk.
    if (stuck.TimeInHole < m_localConfig->m_forceEatDelay) return false;
    Tell(Format("FORCE EAT TRIGGERED for {0}\n- Time In Hole: {1:F2}s", stuck.FallingObject->object->name, stuck.TimeInHole));
    if (!stuck.FallingObject->PooledObject) Start(Shrink(stuck.FallingObject));
    return true;
  });
}

Task<> HoleUnblocker::Shrink(Ref<FallingObject> object) {
  while (object && object->object->IsActive()) {
    // The clamp keeps the scale from turning negative in a long frame. At speed 3 and 0.02 seconds
    // the factor is 0.94; the default speed of 100 reaches 0 in any frame of 0.01 seconds or more.
    const Vec3 scale = object->transform->LocalScale() * (1 - std::clamp(m_localConfig->m_forceShrinkSpeed * Time::delta, 0.f, 1.f));
    object->transform->SetLocalScale(scale);
    if (scale.x <= 0.05f) {
      Tell(object->object->name + " shrink complete. Deactivating.");
      object->object->SetActive(false);
      co_return;
    }
    co_await NextFrame();
  }
}

void HoleUnblocker::OnGameFinished(const GameFinishedSignal&) {
  if (m_localConfig) Tell(Format("Game Finished - Sending unblocker analytics for {0} stuck objects.", m_analyticsTrackedObjects.size()));
  // Longest first, as the loop below keeps the first 10; with 14 records, objects_stuck still says
  // 14.
  std::stable_sort(m_analyticsTrackedObjects.begin(), m_analyticsTrackedObjects.end(),
                   [](const auto& a, const auto& b) { return a.StuckDuration > b.StuckDuration; });
  Json top = Json::array();
  for (size_t i = 0; i < std::min<size_t>(m_analyticsTrackedObjects.size(), 10); ++i) {
    const UnblockerAnalyticsEvent& one = m_analyticsTrackedObjects[i];
    top.push_back({{"object_name", one.ObjectName}, {"hole_level", one.HoleLevel}, {"stuck_duration_seconds", one.StuckDuration}});
  }
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  Brindle::TrackCustomEvent("game_finish_objects_unblocking_summary", {{"game_round_id", sdk::AnalyticsStorageHelper::GetGameRoundId()},
                                                                       {"objects_stuck", m_analyticsTrackedObjects.size()},
                                                                       {"top_stuck_instances", JsonText(top)},
                                                                       {"map", levels ? levels->StageName() : std::string()}});
}

void HoleUnblockerConfig::Describe(Fields& f) {
  f(NAMED(m_enabled))(NAMED(m_enableLogging))(NAMED(m_minObjectSize))(NAMED(m_maxSizeDifference))(NAMED(m_minHoleLevelYDepth));
  f(NAMED(m_maxHoleLevelYDepth))(NAMED(m_minHoleLevelMovementDelta))(NAMED(m_maxHoleLevelMovementDelta))(NAMED(m_updateInterval));
  f(NAMED(m_bounceEnabled))(NAMED(m_forceApplicationCooldown))(NAMED(m_primaryDelay))(NAMED(m_primaryForce))(NAMED(m_extraForcePerSecond));
  f(NAMED(m_maxBounceForce))(NAMED(m_applyPhysicMaterial))(NAMED(m_physicMaterial))(NAMED(m_spitEnabled))(NAMED(m_spitSoundName));
  f(NAMED(m_applyToAllNearby))(NAMED(m_spitDelay))(NAMED(m_spitCooldown))(NAMED(m_spitForce))(NAMED(m_spitExtraForceMassFactor));
  f(NAMED(m_spitAnglePower))(NAMED(m_spitSizeChange))(NAMED(m_spitSizeChangeDuration))(NAMED(m_forceEatEnabled))(NAMED(m_minimumYDepth));
  f(NAMED(m_forceEatDelay))(NAMED(m_forceShrinkSpeed));
}

void UnblockerConfig::Describe(Fields& f) {
  f(NAMED(Enabled))(NAMED(ConfigName))(NAMED(TrackAnalytics))(NAMED(AnalyticsStuckTimeThreshold));
}

void HoleUnblockerConfigList::Describe(Fields& f) { f(NAMED(m_configs)); }

}  // namespace game

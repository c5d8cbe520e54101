/*
 * Creates the effect triggers configured for the local player's hole and keeps them subscribed
 * while the component is enabled. Init builds them from the service's configuration; until it has
 * run, enabling does nothing. After that, enabling, disabling and each frame are passed on to the
 * whole list of triggers.
 */
#include "game/hole/HoleVFX.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleUnblocker.h"

namespace game {

void HoleVFX::OnCreated() {
  if (ServiceLocator::TryGetSceneService(m_holeVFXService)) m_streakTracker = Make<VFXStreakTracker>(m_holeVFXService);
}

void HoleVFX::Init() {
  m_init = true;
  if (!m_hole->IsLocalPlayer || !m_holeVFXService) return;
  VFXTriggerParams params;
  params.Animation = m_animation;
  params.HoleVFXService = m_holeVFXService;
  params.SignalService = ServiceLocator::FindGlobal<SignalService>();
  params.Token = Lifetime();
  params.ScaledVFX = m_scaledVFX;
  params.UnscaledVFX = m_unscaledVFX;
  params.Hole = m_hole;
  params.HoleUnblocker = m_hole->object->GetBelow<HoleUnblocker>(true);
  params.VFXStreakTracker = m_streakTracker;
  params.VFXStrengthCalculator = Make<VFXStrengthCalculator>(m_streakTracker, m_hole, m_holeVFXService->GetMaxKillStreak());
  for (const auto type : m_holeVFXService->GetAllConfiguredTriggers())
    if (const Ptr<IVFXTrigger> trigger = VFXTriggerFactory::CreateTrigger(type, params)) m_triggers.push_back(trigger);
  // An OnEnabled that came before Init was turned away, so the subscription is made up for here.
  if (IsActiveAndEnabled()) RegisterToEvents();
}

void HoleVFX::RegisterToEvents() {
  // The exchange sets the flag and returns its old value, so a second call doesn't subscribe the
  // triggers twice.
  if (!m_init || std::exchange(m_registeredToEvents, true)) return;
  for (const Ptr<IVFXTrigger>& trigger : m_triggers) trigger->RegisterToEvents();
}

void HoleVFX::OnDisabled() {
  if (!std::exchange(m_registeredToEvents, false)) return;
  for (const Ptr<IVFXTrigger>& trigger : m_triggers) trigger->UnregisterFromEvents();
}

void HoleVFX::Describe(Fields& f) { f(NAMED(m_hole))(NAMED(m_animation))(NAMED(m_scaledVFX))(NAMED(m_unscaledVFX)); }

void HoleVFX::OnFrame() {
  for (const Ptr<IVFXTrigger>& trigger : m_triggers) trigger->Update(Time::delta);
}

}  // namespace game

#include "game/hud/ChronometerHUD.h"

namespace game {

void ChronometerUIController::OnCreated() { m_skeleton->started.Add(this, &ChronometerUIController::OnAnimationStarted); }

void ChronometerUIController::StartAndRing() {
  m_skeleton->Play(m_runningAnimation, {.loop = false});
  m_skeleton->Queue(m_timesUpAnimation, {.loop = false});
  m_skeleton->Queue(m_idleAnimation, {.loop = true});
}

void ChronometerUIController::TimesUp() {
  m_skeleton->Play(m_timesUpAnimation, {.loop = false});
  m_skeleton->Queue(m_idleAnimation, {.loop = true});
}

void ChronometerUIController::OnAnimationStarted(const std::string& name) {
  if (name != m_timesUpAnimation || !m_timesUpVFX) return;
  m_timesUpVFX->Stop();
  m_timesUpVFX->Clear();
  m_timesUpVFX->Play();
}

void ChronometerUIController::Describe(Fields& fields) {
  fields(NAMED(m_skeleton))(NAMED(m_timesUpVFX))(NAMED(m_idleAnimation))(NAMED(m_runningAnimation))(NAMED(m_timesUpAnimation));
}

void ChronometerHUD::OnEnabled() {
  m_timer->OnTimerTick.Add(this, &ChronometerHUD::OnTick);
  m_timer->OnTimerFinished.Add(this, &ChronometerHUD::OnFinished);
}

void ChronometerHUD::OnDisabled() {
  if (!m_timer) return;
  m_timer->OnTimerTick.RemoveAll(this);
  m_timer->OnTimerFinished.RemoveAll(this);
}

void ChronometerHUD::StartChrono(int seconds) {
  m_timer->StartTimer(double(seconds));
  ColorFor(seconds);
  if (m_chronoUIController) m_chronoUIController->StartChrono();
}

void ChronometerHUD::ColorFor(int seconds) {
  m_timer->TimeText()->color = seconds < m_warningThresholdInSeconds ? m_warningColor : m_normalTextColor;
}

void ChronometerHUD::OnFinished() {
  if (m_chronoUIController) m_chronoUIController->TimesUp();
}

void ChronometerHUD::Describe(Fields& fields) {
  fields(NAMED(m_animator))(NAMED(m_chronoUIController))(NAMED(m_timer))(NAMED(m_warningThresholdInSeconds))(NAMED(m_warningColor));
  fields(NAMED(m_auxiliarText));
}

}  // namespace game

#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/UIParticles.h"
#include "game/hud/BaseGameHud.h"
#include "game/ui/TimerView.h"
#include "game/ui/UIAnimator.h"

namespace game {

// The drawn chronometer: ticks, and rings when its time is up.
class ChronometerUIController : public Component {
public:
  void StartChrono() { m_skeleton->Play(m_runningAnimation, {.loop = true}); }
  void StopChrono() { Idle(); }
  void Idle() { m_skeleton->Play(m_idleAnimation, {.loop = true}); }
  void StartAndRing();
  void TimesUp();
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  void OnAnimationStarted(const std::string& name);
  Ref<Animator> m_skeleton;
  Ref<UIParticles> m_timesUpVFX;
  std::string m_idleAnimation = "ChronoIdleEnd", m_runningAnimation = "ChronoPlays", m_timesUpAnimation = "ChronoRingHard";
};

// Counts down a break within the match.
class ChronometerHUD : public Component, public IHudElement {
public:
  void Show() override { m_animator->Show(); }
  void Hide() override { m_animator->Hide(); }
  Task<> ShowAsync() { return m_animator->ShowAsync(); }
  Task<> HideAsync() { return m_animator->HideAsync(); }
  void StartChrono(int seconds);
  void Stop() { m_timer->EndTimer(false); }
  void SetAuxiliarText(const std::string& text) { m_auxiliarText->text = text; }
  Ref<TimerView> Timer() const { return m_timer; }
  Ref<ChronometerUIController> ChronometerController() const { return m_chronoUIController; }

  void OnCreated() override { m_normalTextColor = m_timer->TimeText()->color; }
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  void ColorFor(int seconds);
  void OnTick(Duration remaining) { ColorFor(int(remaining.Seconds())); }
  void OnFinished();
  Ref<UIAnimator> m_animator;
  Ref<ChronometerUIController> m_chronoUIController;  // optional
  Ref<TimerView> m_timer;
  int m_warningThresholdInSeconds = 3;
  Color m_warningColor{1, 0, 0, 1}, m_normalTextColor;
  Ref<Text> m_auxiliarText;
};

}  // namespace game

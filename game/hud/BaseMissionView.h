#pragma once
#include "engine/motion/Sequence.h"
#include "engine/render/Sprite.h"
#include "engine/ui/UIParticles.h"
#include "game/hud/HudConfigs.h"

namespace game {

class GameSessionService;
class UIAutoHideAnimator;

// One goal of the level over the match. What counts for it flies there, and it pops when that arrives.
class BaseMissionView : public UIComponent {
public:
  virtual void Init(Ref<ILevelGoalData> mission, Ref<Transform> particleParent);
  virtual void InitFlyingParticles(Ref<Transform> particleParent);
  virtual void UpdateProgress(float value, int flyingParticlesAmount);  // without particles: at once
  virtual bool IsGoalCompleted(float value) const;
  virtual bool CanShowFlyingParticles() const;
  virtual Task<> PlayUpdateProgressAnimationAsync(float value);
  virtual void PlayCollectAnimation();
  virtual void UpdateProgressVisuals(float value) = 0;
  virtual void PlayCompleteAnimation();
  bool IsComplete() const { return m_isComplete; }
  virtual Task<> PlayCompleteAnimationAsync() { co_return; }

  void OnDestroyed() override;
  void Describe(Fields&) override;

protected:
  Ref<ILevelGoalData> m_mission;
  Ref<Transform> m_content;
  bool m_isComplete = false;  // it has its tick
  std::string m_completeSound, m_collectSound;

private:
  void PlayFlyingParticles(int amount);
  void RemoveParticles();
  Task<> Complete();
  bool m_isReached = false;  // by what is on its way
  bool m_showFlyingParticles = true, m_deactivateOnComplete = false;
  Ref<UIParticles> m_particlesPrefab, m_particlesPrefab_StarResults, m_particlesImage;
  Ref<Transform> m_particlesAttractor;
  Ref<Sprite> m_scoreParticle;
  Vec2 m_particlesArea{0};
  float m_updateProgressAnimationTargetScale = 1.15f, m_updateProgressAnimationDuration = 0.35f;
  Easing m_updateProgressAnimationEaseIn = Ease::OutBack, m_updateProgressAnimationEaseOut = Ease::OutBack;
  Ref<UIAutoHideAnimator> m_barGlowAnimator;
  Ptr<Sequence> m_collectSequence;
  Ptr<GoalHudConfig> m_goalHudConfig;
};

}  // namespace game

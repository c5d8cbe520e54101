#include "game/hud/BaseMissionView.h"

#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/SoundManager.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/StarResultsService.h"
#include "game/ui/UIAutoHideAnimator.h"

namespace game {

static constexpr int LevelRequiredToRandomiseFlyingParticlePosition = 2;
static constexpr float FlyingParticleLocalPositionYWhenStartPositionIsNotRandomised = 10;

void BaseMissionView::Init(Ref<ILevelGoalData> mission, Ref<Transform> particleParent) {
  m_mission = std::move(mission);
  m_goalHudConfig = GoalHudConfig::GetConfigForGoalType(m_mission->GoalType());
  if (m_collectSequence) m_collectSequence->Kill();
  m_content->SetLocalScale(Vec3(1));
  m_isReached = m_isComplete = false;
  InitFlyingParticles(std::move(particleParent));
}

void BaseMissionView::InitFlyingParticles(Ref<Transform> particleParent) {
  RemoveParticles();
  if (!m_particlesPrefab || !particleParent) return;
  const Ref<Sprite> thing = m_mission->ParticleIcon();
  const Ptr<StarResultsService> stars = ServiceLocator::FindGlobal<StarResultsService>();
  const bool hasStars = !thing && m_particlesPrefab_StarResults && stars && stars->IsActive();
  m_particlesImage = Instantiate(hasStars ? m_particlesPrefab_StarResults : m_particlesPrefab, {.parent = particleParent});
  if (!hasStars) m_particlesImage->sprite = thing ? thing : m_scoreParticle;
  m_particlesImage->attractor = m_particlesAttractor;
  m_particlesArea = m_particlesImage->area;
}

void BaseMissionView::RemoveParticles() {
  if (!m_particlesImage) return;
  m_particlesImage->Stop();
  Destroy(m_particlesImage->object);
  m_particlesImage = {};
}

void BaseMissionView::UpdateProgress(float value, int flyingParticlesAmount) {
  if (m_isReached) return;  // its tick comes with what flies there now, and nothing after it
  m_isReached = m_mission->Kind().HasTarget() && IsGoalCompleted(value);
  PlayFlyingParticles(flyingParticlesAmount);
  if (flyingParticlesAmount > 0) return Start(PlayUpdateProgressAnimationAsync(value));
  UpdateProgressVisuals(value);
  if (m_isReached) PlayCompleteAnimation();
}

void BaseMissionView::PlayFlyingParticles(int amount) {
  if (amount <= 0 || !CanShowFlyingParticles()) return;
  UIParticles& particles = *m_particlesImage;
  if (particles.bursts.empty()) particles.bursts.emplace_back();
  particles.bursts[0] = {0, amount};
  particles.vortex = float(Random::Range(-1, 2));
  Ptr<GameSessionService> session;
  const bool isSmall = ServiceLocator::TryGetSceneService(session) && session->CurrentHole &&
                       session->CurrentHole->Level < LevelRequiredToRandomiseFlyingParticlePosition;
  particles.area = isSmall ? Vec2(0) : m_particlesArea;
  const Vec3 place = particles.transform->LocalPosition();
  particles.transform->SetLocalPosition({place.x, isSmall ? FlyingParticleLocalPositionYWhenStartPositionIsNotRandomised : 0, place.z});
  particles.Play();
}

bool BaseMissionView::CanShowFlyingParticles() const {
  return m_particlesImage && IsActiveAndEnabled() && m_showFlyingParticles && (!m_goalHudConfig || m_goalHudConfig->ShowFlyingParticles);
}

Task<> BaseMissionView::PlayUpdateProgressAnimationAsync(float value) {
  const Ref<ILevelGoalData> mission = m_mission;
  const bool isLast = m_isReached;
  if (CanShowFlyingParticles() && co_await Quietly(Delay(m_particlesImage->lifetime, Clock::Scaled, Lifetime()))) co_return;
  if (!IsAlive() || m_mission != mission) co_return;
  UpdateProgressVisuals(value);
  PlayCollectAnimation();
  if (isLast) PlayCompleteAnimation();
}

bool BaseMissionView::IsGoalCompleted(float value) const { return value >= float(m_mission->GoalTarget()); }

void BaseMissionView::PlayCollectAnimation() {
  if (!m_collectSound.empty()) SoundManager::PlaySound(m_collectSound);
  if (m_collectSequence) m_collectSequence->Kill();
  m_collectSequence = Sequence::Make();
  const float half = m_updateProgressAnimationDuration / 2;
  m_collectSequence->Append(
      Tween::To(ScaleOf(*m_content), Vec3(m_updateProgressAnimationTargetScale), half, {.ease = m_updateProgressAnimationEaseIn}));
  m_collectSequence->Append(Tween::To(ScaleOf(*m_content), Vec3(1), half, {.ease = m_updateProgressAnimationEaseOut}));
  if (m_barGlowAnimator) m_barGlowAnimator->Show();
}

void BaseMissionView::PlayCompleteAnimation() {
  if (std::exchange(m_isComplete, true)) return;
  if (!m_completeSound.empty()) SoundManager::PlaySound(m_completeSound);
  Start(Complete());
}

Task<> BaseMissionView::Complete() {
  co_await PlayCompleteAnimationAsync();
  if (m_deactivateOnComplete && IsAlive()) object->SetActive(false);
}

void BaseMissionView::OnDestroyed() {
  RemoveParticles();
  if (m_collectSequence) m_collectSequence->Kill();
}

void BaseMissionView::Describe(Fields& f) {
  f(NAMED(m_content))(NAMED(m_showFlyingParticles))(NAMED(m_particlesPrefab))(NAMED(m_particlesPrefab_StarResults));
  f(NAMED(m_particlesAttractor))(NAMED(m_scoreParticle))(NAMED(m_updateProgressAnimationTargetScale));
  f(NAMED(m_updateProgressAnimationDuration))(NAMED(m_updateProgressAnimationEaseIn))(NAMED(m_updateProgressAnimationEaseOut));
  f(NAMED(m_completeSound))(NAMED(m_collectSound))(NAMED(m_deactivateOnComplete))(NAMED(m_barGlowAnimator));
}

}  // namespace game

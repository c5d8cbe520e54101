/*
 * Sets a trail's duration from the scale of an ancestor, hands a bone texture to materials, and
 * breaks up a looping animation with random bursts. The three components share no state. The trail
 * and the animation are updated each frame, while a new texture reaches the materials only through
 * a call of SetAnimationTexture.
 */
#include "game/feel/RenderHelpers.h"

#include "engine/base/Random.h"
#include "engine/base/Time.h"

namespace game {

void DynamicTrailScaler::FindTarget() {
  // Stays the target if no ancestor bears the name.
  _targetTransform = transform->Parent();
  if (parentNameTarget.empty()) return;
  for (Ref<Transform> above = transform->Parent(); above; above = above->Parent())
    if (above->object->name == parentNameTarget) {
      _targetTransform = above;
      return;
    }
}

void DynamicTrailScaler::OnFrame() {
  if (!_targetTransform) return;
  const float range = scaleMax - scaleMin, scale = _targetTransform->LocalScale().x;
  // Scale 21 between 2 and 40 gives 19 / 38 = 0.5 on the curve. Equal limits give 0 instead of a
  // division by zero.
  Get<TrailRenderer>()->time = timeCurve.Evaluate(range == 0 ? 0 : glm::clamp((scale - scaleMin) / range, 0.f, 1.f));
}

void BoneTextureAnimator::SetAnimationTexture() {
  if (!m_lodGroup) return m_renderer->OwnMaterial()->Set("_BoneTex", CurrentTextureAnimation);
  for (const LodGroup::Level& level : m_lodGroup->levels)
    for (const Ref<Renderer>& renderer : level.renderers)
      if (renderer) renderer->OwnMaterial()->Set("_BoneTex", CurrentTextureAnimation);
}

void SkeletalAnimationSimple::OnStarted() {
  if (!m_skeletonAnimation) m_skeletonAnimation = Get<Animator>();
  m_skeletonAnimation->Play(LoopingAnimation, {.loop = true});
  m_currentDelay = Random::Range(m_minDelay, m_maxDelay);
}

void SkeletalAnimationSimple::OnFrame() {
  m_currentTime += Time::delta;
  if (m_currentTime < m_currentDelay) return;
  m_skeletonAnimation->Play(BurstAnimation, {.loop = false});
  m_skeletonAnimation->Queue(LoopingAnimation, {.loop = true});
  // The next delay counts from the start of the burst, so it includes the burst's own length.
  m_currentTime = 0;
  m_currentDelay = Random::Range(m_minDelay, m_maxDelay);
}

}  // namespace game

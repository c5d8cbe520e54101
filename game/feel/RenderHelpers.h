#pragma once
#include "engine/motion/Animator.h"
#include "engine/motion/Curve.h"
#include "engine/render/LodGroup.h"
#include "engine/render/TrailRenderer.h"

namespace game {
using namespace engine;

class DynamicTrailScaler : public Component {  // the trail beside it grows with its owner
public:
  void FindTarget();
  void OnStarted() override { FindTarget(); }
  void OnFrame() override;
  void Describe(Fields& f) override { f(NAMED(parentNameTarget))(NAMED(scaleMin))(NAMED(scaleMax))(NAMED(timeCurve)); }

private:
  std::string parentNameTarget;  // empty: the parent
  float scaleMin = 2, scaleMax = 40;
  Curve timeCurve = Curve::Linear(0, 0.5f, 1, 3);
  Ref<Transform> _targetTransform;
};

class BoneTextureAnimator : public Component {  // plays moves that lie in a texture
public:
  Ref<Texture> CurrentTextureAnimation;
  void SetAnimationTexture();
  void Describe(Fields& f) override { f(NAMED(CurrentTextureAnimation))(NAMED(m_renderer))(NAMED(m_lodGroup)); }

private:
  Ref<Renderer> m_renderer;
  Ref<LodGroup> m_lodGroup;  // then all of its renderers
};

class SkeletalAnimationSimple : public Component {  // now and then something else than always the same
public:
  std::string LoopingAnimation, BurstAnimation;
  void OnStarted() override;
  void OnFrame() override;
  void Describe(Fields& f) override {
    f(NAMED(LoopingAnimation))(NAMED(BurstAnimation))(NAMED(m_skeletonAnimation))(NAMED(m_minDelay))(NAMED(m_maxDelay));
  }

private:
  Ref<Animator> m_skeletonAnimation;  // none: the one beside it
  float m_minDelay = 10, m_maxDelay = 15, m_currentDelay = 0, m_currentTime = 0;
};

}  // namespace game

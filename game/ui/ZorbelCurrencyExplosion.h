#pragma once
#include "engine/base/Event.h"
#include "engine/motion/Ease.h"
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

enum class ParticleState { Exploding, Waiting, Collecting };

struct CurrencyParticle {
  Vec2 Point{0};
  float Duration = 0;  // in its present state
  uint8_t Alpha = 1;
  ParticleState State = ParticleState::Exploding;
  Vec2 ExplodeDestination{0}, CollectPoint{0};
  float CollectDuration = 0;  // how long it waits before it is collected
};

// Coins burst out of one place and are collected in another, which swells at each arrival.
class ZorbelCurrencyExplosion : public Image {
public:
  Ref<RectTransform> source, target;
  float size = 20;  // half a coin
  float explodeInterval = 0.01f, explodeDuration = 0.5f;
  Vec2 explodeDistanceRange{40, 80}, explodeAngleRange{0, 360};  // 0 is up; clockwise
  Ease explodeEaseType = Ease::OutQuad;
  Curve alphaCurve = Curve::Linear(0, 1, 1, 0);
  float collectInterval = 0, collectDuration = 0.5f;
  Ease collectEaseType = Ease::InQuad;
  float targetScale = 1.2f, targetScaleDuration = 0.1f;
  Ease targetScaleEase = Ease::InQuad;
  Event<Ref<ZorbelCurrencyExplosion>> ExplosionComplete;
  Event<> ObjectComplete;  // for each coin

  void Trigger(int count);
  void Trigger(int amount, Ref<RectTransform> from, Ref<RectTransform> to);
  void Trigger(int amount, Ref<RectTransform> targetTransform);
  void TriggerFrom(int amount, Ref<RectTransform> from);
  void OnFrame() override;
  void Draw(UIMesh&) override;
  void Describe(Fields&) override;

private:
  Vec2 RandomDestination() const;
  void Emit();
  void Move(CurrencyParticle&, int index);
  void PunchTarget();

  std::vector<CurrencyParticle> m_particles;
  int m_activeStartIndex = 0, m_activeCount = 0;  // those before the first have arrived; count: that have started
  Vec2 m_sourceLocalPosition{0}, m_targetLocalPosition{0};
  float m_explodeIntervalTimer = 0, m_scaleTimer = 1;
  bool m_doScale = false;
};

}  // namespace game

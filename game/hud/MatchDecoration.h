#pragma once
#include "engine/motion/Curve.h"
#include "engine/motion/Sequence.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/TextEffect.h"
#include "game/feel/IQualityProfileSettingsService.h"

namespace game {
using namespace engine;

// Small things that move by themselves.

class QualityVFXAdapter : public Component {  // an effect for good devices only; may go with the player's hole
public:
  void OnCreated() override;
  void Describe(Fields& f) override { f(NAMED(m_attachedToPlayer))(NAMED(m_minQualityLevel)); }

private:
  Task<> AttachToPlayer();
  bool m_attachedToPlayer = false;
  QualityLevel m_minQualityLevel = QualityLevel::Medium;
};

class RotatingPowerupAnimation : public Component {  // turns and bobs
public:
  void Animate();
  void OnStarted() override {
    if (m_LaunchAtStart) Animate();
  }
  void Describe(Fields& f) override { f(NAMED(m_LaunchAtStart)); }

private:
  bool m_LaunchAtStart = true;
  Ptr<Tween> m_turning, m_bobbing;
};

class SpriteColorCycler : public Component {
public:
  void OnCreated() override { _spriteRdr = Get<SpriteRenderer>(); }
  void OnFrame() override;
  void Describe(Fields& f) override { f(NAMED(colorsCycleGradient))(NAMED(cycleTime)); }

private:
  Gradient colorsCycleGradient;
  float cycleTime = 5;
  Ref<SpriteRenderer> _spriteRdr;
};

class UIRawImageTextureOffsetAnim : public Component {  // a scrolling texture that fills a part of its width
public:
  float fillAmount = 1;
  void OnCreated() override { _image = Get<RawImage>(); }
  void OnFrame() override;
  void Describe(Fields& f) override { f(NAMED(uvAnimationRate))(NAMED(whRatio))(NAMED(fillAmount)); }

private:
  Vec2 uvAnimationRate{0}, whRatio{1};
  Ref<RawImage> _image;
};

class UIRotateImage : public Component {
public:
  void OnStarted() override;
};

class LookingGlassView : public Component {  // moves round while what is in it stays upright
public:
  void OnFrame() override;
  void Describe(Fields& f) override { f(NAMED(graphic))(NAMED(parent))(NAMED(rotationSpeed)); }

private:
  Ref<Transform> graphic, parent;
  float rotationSpeed = 5;  // degrees per second
};

class EffectRotateCurve : public TextEffect {  // fans the letters out
public:
  Vec2 centerOffset{0};
  Curve positionCurve = Curve::Linear(0, 0.5f, 1, 0.5f), rotationCurve = Curve::Linear(0, 0, 1, 1);
  float angleAmplitude = 90, verticalAmplitude = 10;
  void Apply(std::span<TextCharacter>, float seconds) override;
  void Describe(Fields&) override;
};

}  // namespace game

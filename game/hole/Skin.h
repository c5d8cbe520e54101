#pragma once
#include <optional>

#include "engine/base/Routine.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"

namespace game {
using namespace engine;

// A part of a hole's look that changes with its size. ratio: 0 for the smallest hole, 1 for the biggest.
class SkinResizeListener : public Component {
public:
  virtual void OnSizeChanged(float ratio) = 0;
};

// At the root of what a hole wears.
class Skin : public Component {
public:
  float CurrentSize() const { return _currentSize; }
  Ref<Transform> SkinSpritesParentTransform() const { return m_skinSpritesParentTransform; }
  void SetSize(float ratio);
  void SetPipeSize(float ratio);
  void PlayFX(), StopFX();
  void OnCreated() override;  // draws a line around its picture, if remote configuration wants one
  void Describe(Fields&) override;

private:
  const std::vector<Ref<ParticleSystem>>& Particles();
  Ref<Transform> m_pipe, m_skinSpritesParentTransform;
  std::optional<std::vector<Ref<SkinResizeListener>>> _resizeListeners;  // sought once
  std::optional<std::vector<Ref<ParticleSystem>>> _particles;
  float _currentSize = 0;
};

class SkinResizeParticle : public SkinResizeListener {  // all particles below it
public:
  void OnSizeChanged(float ratio) override;
  void Describe(Fields&) override;

private:
  float minSize = 1, maxSize = 20;
  std::optional<std::vector<Ref<ParticleSystem>>> m_particles;
};

class SkinResizeTransform : public SkinResizeListener {  // as high as the hole is big
public:
  void OnSizeChanged(float ratio) override;
  void Describe(Fields&) override;

protected:
  Ref<Transform> upTransform;
  float minSize = 2, maxSize = 40;
};

struct SkinResizePipe : SkinResizeTransform {
  SkinResizePipe() { minSize = 1, maxSize = 20; }
};

class SkinResizeThickness : public SkinResizeListener {  // lifts a part
public:
  void OnSizeChanged(float ratio) override;
  void Describe(Fields&) override;

private:
  Ref<Transform> upTransform;
  float minY = 0.2f, maxY = 2.6f;
};

// Coloured parts that run around the rim: each takes the next one's place.
class CustomSkinRainbow : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  Routine Run();
  std::vector<Ref<Renderer>> renderers;
  std::vector<Color> colors;
  std::vector<Vec3> localPositions;
};

}  // namespace game

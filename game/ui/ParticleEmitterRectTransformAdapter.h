#pragma once
#include "engine/ui/UIParticles.h"

namespace game {
using namespace engine;

// Lets the particles beside it be born all over its rectangle.
class ParticleEmitterRectTransformAdapter : public UIComponent {
public:
  void AdaptParticleEmitterToRectTransform();
  void OnEnabled() override { AdaptParticleEmitterToRectTransform(); }

private:
  void OnResized() override { AdaptParticleEmitterToRectTransform(); }
};

}  // namespace game

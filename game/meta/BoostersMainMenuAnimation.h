#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UIParticles.h"

namespace engine {
class Canvas;
class Sprite;
}  // namespace engine

namespace game {
using namespace engine;

// At home: a new booster bursts out over the darkened screen and flies to where it is used.
class BoostersMainMenuAnimation : public Component {
public:
  Task<> ShowAsync(Ref<Sprite> boosterIcon, int quantity);
  void Describe(Fields&) override;

private:
  void OnCreated() override { object->SetActive(false); }
  void OnDisabled() override;
  void RaiseTarget(bool raise);
  Ref<CanvasGroup> m_curtain;
  Ref<UIParticles> m_particleImage;
  Ref<Canvas> m_targetCanvas;
  Ptr<Sequence> m_sequence;
};

}  // namespace game

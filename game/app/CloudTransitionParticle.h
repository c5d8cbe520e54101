#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

// One cloud: slides in from beside the screen and out again.
class CloudTransitionParticle : public UIComponent {
public:
  void Setup(float durationAppear, float durationDisappear);
  void Appear();
  void Disappear();
  void Describe(Fields&) override;

private:
  Ptr<Tween> MoveTo(Vec2 position, float duration);
  Vec2 _appearPosition, _disappearPosition;
  Easing _ease = Ease::OutCubic;
  Ptr<Sequence> _appearSequence, _disappearSequence;
};

}  // namespace game

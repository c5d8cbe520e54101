#include "game/app/CloudTransitionParticle.h"

namespace game {

Ptr<Tween> CloudTransitionParticle::MoveTo(Vec2 position, float duration) {
  return Tween::To(PropertyOf(Rectangle(), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition), position, duration,
                   {.ease = _ease});
}

void CloudTransitionParticle::Setup(float durationAppear, float durationDisappear) {
  _appearSequence = Sequence::Make({.paused = true, .owner = this});
  _appearSequence->Append([this] { object->SetActive(true); });
  _appearSequence->Append(MoveTo(_appearPosition, durationAppear));
  _disappearSequence = Sequence::Make({.paused = true, .owner = this});
  _disappearSequence->Append(MoveTo(_disappearPosition, durationDisappear));
  _disappearSequence->Append([this] { object->SetActive(false); });
  object->SetActive(false);
}

void CloudTransitionParticle::Appear() {
  _disappearSequence->Pause();
  Rectangle().SetAnchoredPosition(_disappearPosition);
  _appearSequence->Restart();
}

void CloudTransitionParticle::Disappear() {
  _appearSequence->Pause();
  Rectangle().SetAnchoredPosition(_appearPosition);
  _disappearSequence->Restart();
}

void CloudTransitionParticle::Describe(Fields& fields) { fields(NAMED(_appearPosition))(NAMED(_disappearPosition))(NAMED(_ease)); }

}  // namespace game

/*
 * Plays a short bounce in scale from 0.8 to 1, anew each time the panel is enabled. The scale that
 * the object had before is not kept.
 */
#include "game/ui/ZorbelPanel.h"

namespace game {

void ZorbelPanel::TweenToScale() {
  if (m_sizeTweenChain) m_sizeTweenChain->Kill();
  transform->SetLocalScale({0.8f, 0.8f, 0});
  m_sizeTweenChain = Sequence::Make();
  const std::pair<float, Ease> swings[] = {
      {1.02f, Ease::OutSine}, {0.986f, Ease::InOutSine}, {1.004f, Ease::InOutSine}, {0.9972f, Ease::InOutSine}, {1, Ease::OutSine}};
  // Five swings of 0.1 seconds, half a second in all. They miss 1 by less each time, 0.02, 0.014,
  // 0.004 and 0.0028, and the last one lands on it.
  for (auto [scale, ease] : swings) m_sizeTweenChain->Append(Tween::To(ScaleOf(*transform), Vec3(scale), 0.1f, {.ease = ease}));
}

void ZorbelPanel::OnDisabled() { m_sizeTweenChain->Kill(true); }

}  // namespace game

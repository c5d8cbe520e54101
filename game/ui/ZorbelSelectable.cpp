/*
 * Adds a flash of light to a pressable button. Letting go lays a fresh highlight over the image
 * and fades it up and down with a chain that removes it at the end. A new press or disabling cuts
 * the flash short.
 */
#include "game/ui/ZorbelSelectable.h"

namespace game {

void ZorbelSelectable::ResetHighlight() {
  EndHighlight();
  m_highlight.Show(Get<Image>(), "Zorbel/UI/Additive");
}

void ZorbelSelectable::OnPointerDown(PointerEvent& event) {
  ZorbelPressable::OnPointerDown(event);
  EndHighlight();
}

void ZorbelSelectable::OnPointerUp(PointerEvent& event) {
  ZorbelPressable::OnPointerUp(event);
  ResetHighlight();
  // Made after ResetHighlight, which ends the former chain and creates the highlight whose alpha
  // is faded here. With the defaults the flash lasts 0.2 + 0.7 = 0.9 seconds.
  m_highlightChain = Sequence::Make({.clock = Clock::Unscaled, .owner = this});
  m_highlightChain->Append(Tween::To(m_highlight.Alpha(), AlphaTarget, flashUp, {.ease = Ease::Linear}));
  m_highlightChain->Append(Tween::To(m_highlight.Alpha(), 0, flashDown, {.ease = Ease::Linear}));
  m_highlightChain->Append([this] { m_highlight.Destroy(); });
}

void ZorbelSelectable::OnDisabled() {
  ZorbelPressable::OnDisabled();
  EndHighlight();
}

void ZorbelSelectable::EndHighlight() {
  if (m_highlightChain) m_highlightChain->Kill();
  // Removed here as well, because a chain that was stopped halfway doesn't get to its last step.
  m_highlight.Destroy();
}

void ZorbelSelectable::Describe(Fields& fields) {
  ZorbelButton::Describe(fields);
  fields(NAMED(AlphaTarget))(NAMED(flashUp))(NAMED(flashDown));
}

}  // namespace game

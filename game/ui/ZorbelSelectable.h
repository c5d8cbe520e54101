#pragma once
#include "engine/motion/Sequence.h"
#include "game/ui/HighlightImage.h"
#include "game/ui/ZorbelButton.h"

namespace game {

// A button that lights up when it is let go.
class ZorbelSelectable : public ZorbelButton {
public:
  float AlphaTarget = 0;  // how much light, 0 to 1
  float flashUp = 0.2f, flashDown = 0.7f;
  void ResetHighlight();
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  void EndHighlight();
  HighlightImage m_highlight;
  Ptr<Sequence> m_highlightChain;
};

}  // namespace game

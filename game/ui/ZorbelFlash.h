#pragma once
#include "engine/motion/Sequence.h"
#include "game/ui/HighlightImage.h"

namespace game {

// Lights up the picture beside it when told to.
class ZorbelFlash : public UIComponent {
public:
  float flashUp = 0.2f, flashDown = 0.7f, maxAlpha = 0.4f;
  void Highlight(std::function<void()> onFlashInComplete = {});  // called at the brightest moment
  void ChangeImageColor(Color color) { Get<Image>()->color = color; }
  void OnCreated() override { m_highlight.Show(Get<Image>(), "Quenzo/UI/Additive"); }
  void OnDestroyed() override { m_highlight.Destroy(); }
  void Describe(Fields&) override;

private:
  HighlightImage m_highlight;
  Ptr<Sequence> m_chain;
};

}  // namespace game

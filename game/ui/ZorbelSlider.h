#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace game {
using namespace engine;

// A bar as wide as what it shows.
class ZorbelSlider : public UIComponent {
public:
  bool leftToRight = true;  // it shrinks towards its left end
  float slideDuration = 0.7f;
  Ease easeType = Ease::OutCirc;
  bool initOnAwake = false;
  void Init();  // its present size is the full one
  float CurrentFill() const { return m_fill; }
  void SetCurrentFill(float fill);
  void SetFill(float fill, bool animated = false);  // ignores steps below a hundredth
  void SetAnimatedFill(float fill) { SetFill(fill, true); }
  void ClearTween();
  Ref<engine::Graphic> Graphic() const { return Get<engine::Graphic>(); }
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void ShowFill(float fill);
  float m_fill = 1, m_lastFill = -1000;  // last: that was asked for
  Vec2 m_initialSizeDelta{0};
  float m_initialWidth = 0;
  Ptr<Tween> m_tween;
};

}  // namespace game

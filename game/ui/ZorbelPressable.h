#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

namespace game {
using namespace engine;

// Shrinks under the finger and bounces back, unless the button beside it is off.
class ZorbelPressable : public UIComponent, public PressHandler {
public:
  float shrinkAnimDuration = 0.07f, shrinkAnimScale = 0.91f, returnAnimDuration = 0.15f;
  Easing returnAnimEase = Ease::OutBounce;
  bool ZorbelEnabled = true;
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnStarted() override { Init(); }
  void OnDisabled() override;
  void Describe(Fields&) override;

protected:
  virtual void Init() { m_zorbelButton = Get<Button>(); }  // before its first frame
  Ref<Button> m_zorbelButton;                              // may be none
  Ref<Transform> targetTransform;                          // what shrinks; none: its own

private:
  Transform& Target() const { return targetTransform ? *targetTransform : *transform; }
  void TweenTo(Vec3 scale, float seconds, Easing);
  Vec3 m_startScale{1};  // at rest
  bool m_isPressed = false;
  Ptr<Tween> m_tween;
};

}  // namespace game

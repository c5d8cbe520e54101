#pragma once
#include "game/ui/ZorbelPressable.h"

namespace game {

// What a button does besides being clicked. Each stands on the button's object.

class PushButton : public UIComponent, public PressHandler {  // its face goes down, with a click to hear
public:
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override { SetFace(upPosition); }
  void Describe(Fields& fields) override { fields(NAMED(buttonTransform))(NAMED(upPosition))(NAMED(downPosition)); }

private:
  void OnEnabled() override { SetFace(upPosition); }
  void SetFace(Vec2 position) { buttonTransform->SetAnchoredPosition(position); }
  Ref<RectTransform> buttonTransform;
  Vec2 upPosition{0, 16}, downPosition{0, 9};
};

class PushSound : public UIComponent, public PressHandler {
public:
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override {}
};

class HapticButton : public UIComponent {
public:
  void Describe(Fields& fields) override { fields(NAMED(_button)); }

private:
  void OnStarted() override;
  void OnDestroyed() override;
  Ref<Button> _button;  // none: the one beside it
};

class GummyButtonV2 : public ZorbelPressable {
public:
  GummyButtonV2() { shrinkAnimScale = 0.95f; }
  void Describe(Fields& fields) override {
    ZorbelPressable::Describe(fields);
    fields(NAMED(targetTransform));
  }
};

class ButtonHold : public UIComponent, public PressHandler {
public:
  Event<bool> OnHold;    // when the finger comes and goes
  Event<> OnHoldUpdate;  // in each frame between
  void OnPointerDown(PointerEvent&) override { OnHold.Raise(m_isHolding = true); }
  void OnPointerUp(PointerEvent&) override { OnHold.Raise(m_isHolding = false); }

private:
  void OnFrame() override {
    if (m_isHolding) OnHoldUpdate.Raise();
  }
  void OnDisabled() override { m_isHolding = false; }
  bool m_isHolding = false;
};

class HyperLinkOpener : public UIComponent, public ClickHandler {  // opens the links of the text beside it
public:
  void OnPointerClick(PointerEvent&) override;
};

class UIEventOptOutButton : public UIComponent {  // "not now" to an event that is offered after a match
public:
  void OnClick();

private:
  void OnStarted() override;
};

}  // namespace game

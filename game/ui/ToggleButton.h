/*
 * Gives buttons a remembered on or off state with a slider or a text to show it, and lets toggles
 * and buttons carry localized texts. The bases subscribe to clicks and changes in their private
 * OnStarted and leave the drawing, the keys and the reactions to derived classes. A derived
 * Describe also calls its base's, so that the references the base needs are saved along with its
 * own fields.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace game {
using namespace engine;

// A button that is on or off.
class ToggleButton : public UIComponent {
public:
  Event<bool> OnValueChanged;  // by clicks alone
  bool IsOn() const { return _isOn; }
  // Redraws even if the state stays the same. It raises no event, so a listener may call it
  // without setting off another round.
  void SetToggle(bool isOn, bool updateVisualsImmediately);
  void Describe(Fields& fields) override { fields(NAMED(_toggleButton))(NAMED(_isOn)); }

protected:
  // Runs from OnStarted, once the click is subscribed.
  virtual void Init() = 0;
  // When instant is set, the new state must show at once; a kind without motion may ignore it.
  virtual void UpdateVisuals(bool instant) = 0;

private:
  void OnStarted() override;
  void Toggle();
  Ref<Button> _toggleButton;
  // Listed in Describe, so content can choose the state with which the button starts.
  bool _isOn = false;
};

class ToggleButtonSlider : public ToggleButton {  // its slider moves over
public:
  void Describe(Fields&) override;

protected:
  void Init() override;
  void UpdateVisuals(bool instant) override;

private:
  Ref<Slider> _slider;
  float _duration = 0.3f;
  Easing _ease = Ease::InSine;
  Ptr<Tween> _sliderTween;
};

class ToggleButtonText : public ToggleButton {  // its text changes
public:
  void Describe(Fields&) override;

protected:
  void Init() override {}
  void UpdateVisuals(bool instant) override;

private:
  Ref<Text> _text;
  std::string _textOn, _textOff;
};

// Names the state of the toggle beside it.
class LocalizedToggleBase : public UIComponent {
public:
  void Describe(Fields& fields) override { fields(NAMED(_toggle))(NAMED(_text)); }

protected:
  virtual std::string DefaultKey() const = 0;
  virtual std::string ToggledKey() const = 0;
  // Called after the text has been handled, also when the text was left alone.
  virtual void ValidateValueChanged(bool toggle) = 0;

private:
  void OnStarted() override;
  void OnValueChanged(bool toggle);
  Ref<engine::Toggle> _toggle;
  Ref<Text> _text;
};

class LocalizedToggle : public LocalizedToggleBase {
public:
  void Describe(Fields&) override;

protected:
  std::string DefaultKey() const override { return _defaultKey; }
  std::string ToggledKey() const override { return _toggledKey; }
  void ValidateValueChanged(bool) override {}

private:
  std::string _defaultKey, _toggledKey;
};

// Names the button beside it.
class LocalizedButtonBase : public UIComponent {
public:
  void Describe(Fields& fields) override { fields(NAMED(_button))(NAMED(_text)); }

protected:
  virtual std::string LocalizationKey() const = 0;
  virtual void OnButtonClicked() = 0;

private:
  void OnStarted() override;
  Ref<Button> _button;
  Ref<Text> _text;
};

class LocalizedButton : public LocalizedButtonBase {
public:
  void Describe(Fields&) override;

protected:
  std::string LocalizationKey() const override { return _localizationKey; }
  void OnButtonClicked() override {}

private:
  std::string _localizationKey;
};

}  // namespace game

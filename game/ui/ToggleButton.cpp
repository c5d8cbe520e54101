/*
 * Runs buttons that keep an on or off state, and puts translated texts on toggles and buttons. A
 * click flips the state, has the derived class redraw it and then raises the event, while
 * SetToggle called from elsewhere redraws without raising. The localized components write their
 * text at start, and the toggle one may write it again when its toggle changes.
 */
#include "game/ui/ToggleButton.h"

#include "game/core/LogChannels.h"
#include "game/system/LocalizationService.h"

namespace game {

void ToggleButton::OnStarted() {
  _toggleButton->clicked.Add(this, &ToggleButton::Toggle);
  Init();
}

void ToggleButton::Toggle() {
  // False lets the slider glide to the new state. The event comes after this, so that listeners
  // already read the new value from IsOn.
  SetToggle(!_isOn, false);
  OnValueChanged.Raise(_isOn);
}

void ToggleButton::SetToggle(bool isOn, bool updateVisualsImmediately) {
  _isOn = isOn;
  UpdateVisuals(updateVisualsImmediately);
}

void ToggleButtonSlider::Init() {
  if (!_slider) return LogChannels::UI.LogError("Slider is null. Please add reference to make toggle slider work.");
  // Puts the slider at the end that fits the saved state, without a glide at start.
  UpdateVisuals(true);
}

void ToggleButtonSlider::UpdateVisuals(bool instant) {
  if (!_slider) return;
  // A second click may come while the last tween still runs, and two tweens would then write to
  // the same slider.
  if (_sliderTween) _sliderTween->Kill();
  const float end = IsOn() ? 1 : 0;
  if (instant) return _slider->SetValue(end);
  const Property<float> value{_slider, [this] { return _slider->Value(); }, [this](float to) { _slider->SetValue(to); }};
  _sliderTween = Tween::To(value, end, _duration, {.ease = _ease, .owner = this});
}

void ToggleButtonSlider::Describe(Fields& fields) {
  fields(NAMED(_slider))(NAMED(_duration))(NAMED(_ease));
  ToggleButton::Describe(fields);
}

void ToggleButtonText::UpdateVisuals(bool) { _text->text = LocalizationService::Text(IsOn() ? _textOn : _textOff); }

void ToggleButtonText::Describe(Fields& fields) {
  fields(NAMED(_text))(NAMED(_textOn))(NAMED(_textOff));
  ToggleButton::Describe(fields);
}

void LocalizedToggleBase::OnStarted() {
  _toggle->changed.Add(this, &LocalizedToggleBase::OnValueChanged);
  _text->text = LocalizationService::Text(_toggle->Value() ? ToggledKey() : DefaultKey());
}

void LocalizedToggleBase::OnValueChanged(bool toggle) {
  // With equal keys or an empty toggled key the text stays as it is, but the derived class is
  // still told of the change.
  if (DefaultKey() != ToggledKey() && !ToggledKey().empty()) _text->text = LocalizationService::Text(toggle ? ToggledKey() : DefaultKey());
  ValidateValueChanged(toggle);
}

void LocalizedToggle::Describe(Fields& fields) {
  fields(NAMED(_defaultKey))(NAMED(_toggledKey));
  LocalizedToggleBase::Describe(fields);
}

void LocalizedButtonBase::OnStarted() {
  _text->text = LocalizationService::Text(LocalizationKey());
  _button->clicked.Add(this, &LocalizedButtonBase::OnButtonClicked);
}

void LocalizedButton::Describe(Fields& fields) {
  fields(NAMED(_localizationKey));
  LocalizedButtonBase::Describe(fields);
}

}  // namespace game

/*
 * Writes a slider's value into a text at the start and after each change.
 */
#include "game/ui/SliderValueText.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace game {

void SliderValueText::OnStarted() {
  // Leaving here also means no listener, so UpdateText can read m_slider without a check.
  if (!m_slider) return Log::Write(LogType::Error, "Slider is not assigned in SliderValueText.");
  UpdateText();
  m_slider->changed.Add(this, [this](float) { UpdateText(); });
}

void SliderValueText::OnDestroyed() {
  // The slider may outlive this component, and its listener holds a bare pointer to it.
  if (m_slider) m_slider->changed.RemoveAll(this);
}

void SliderValueText::UpdateText() {
  if (!m_text) return Log::Write(LogType::Error, "Text component is not assigned in SliderValueText.");
  m_text->text = Argument(m_normalized ? m_slider->NormalizedValue() : m_slider->Value()).Text(m_format);
}

void SliderValueText::Describe(Fields& fields) { fields(NAMED(m_text))(NAMED(m_slider))(NAMED(m_normalized))(NAMED(m_format)); }

}  // namespace game

#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// Tells a slider's value.
class SliderValueText : public UIComponent {
public:
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void UpdateText();
  Ref<Text> m_text;
  Ref<Slider> m_slider;
  bool m_normalized = false;  // its place from 0 to 1 instead
  std::string m_format = "0.00";
};

}  // namespace game

#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

class ZorbelSlider;

// A value that drops: the bar punches and flashes, the damage follows, the label counts.
class ZorbelHealthBar : public UIComponent {
public:
  struct AnimationSettings {
    float Duration = 0.5f;
    Ease EaseType = Ease::Linear;
    float Delay = 0;
    void Describe(Fields&);
  };
  Ref<RectTransform> inner;  // punches
  Ref<ZorbelSlider> damage, health, highlightYellow, highlightWhite;
  Ref<Text> label;  // may be none
  AnimationSettings damageSettings, healthSettings, scaleSettings, yellowHighlightSettings, whiteHighlightSettings;
  float maxScale = 1.5f, whiteStartAlpha = 1, yellowStartAlpha = 1;
  std::string labelFormat = "{0}";  // {1}: of how many

  void Set(int max, int current);
  void Animate(int max, int current);  // from what it shows
  void Stop();
  void OnStarted() override { HideHighlights(); }
  void Describe(Fields&) override;

private:
  void HideHighlights();
  void ShowLabel(int value);
  Ptr<Sequence> m_sequence;
  int m_healthMax = 0, m_healthValueUpdate = 0;
};

}  // namespace game

/*
 * Shows a value as stacked sliders and a label, either at once with Set or moving with Animate.
 * Animate builds one sequence in which each part has its own delay, duration and ease, so the
 * parts overlap. Both methods first end the sequence before, as it writes to the same bars.
 */
#include "game/ui/ZorbelHealthBar.h"

#include "engine/base/Format.h"
#include "game/ui/ZorbelSlider.h"

namespace game {

// A max of 0 gives an empty bar instead of a division by zero; 3 of 4 gives 0.75.
static float ShareOf(int current, int max) { return max > 0 ? float(current) / float(max) : 0; }

static Property<float> AlphaOf(const Ref<ZorbelSlider>& bar) {
  const Ref<Graphic> graphic = bar->Graphic();
  return {graphic, [graphic] { return graphic->color.a; }, [graphic](float alpha) { graphic->color.a = alpha; }};
}

static Property<float> FillOf(const Ref<ZorbelSlider>& bar) {
  return PropertyOf(*bar, &ZorbelSlider::CurrentFill, &ZorbelSlider::SetCurrentFill);
}

void ZorbelHealthBar::HideHighlights() {
  AlphaOf(highlightWhite).set(0);
  AlphaOf(highlightYellow).set(0);
}

void ZorbelHealthBar::Set(int max, int current) {
  Stop();
  HideHighlights();
  // Set before ShowLabel, which reads it for {1}.
  m_healthMax = max;
  for (const Ref<ZorbelSlider>& bar : {health, damage, highlightYellow}) bar->SetFill(ShareOf(current, max));
  ShowLabel(current);
}

void ZorbelHealthBar::Animate(int max, int current) {
  if (m_sequence) m_sequence->Kill(true);  // or the next one would begin in the middle of a punch, and end there
  AlphaOf(highlightWhite).set(whiteStartAlpha);
  AlphaOf(highlightYellow).set(yellowStartAlpha);
  m_healthMax = max;
  const float fill = ShareOf(current, max);
  const Property<int> count{this, [this] { return m_healthValueUpdate; }, [this](int value) { ShowLabel(m_healthValueUpdate = value); }};

  m_sequence = Sequence::Make();
  // Runs from maxScale back to the scale that inner has now, so inner must be at rest here.
  m_sequence->Insert(scaleSettings.Delay,
                     Tween::From(ScaleOf(*inner), Vec3(maxScale), scaleSettings.Duration, {.ease = scaleSettings.EaseType}));
  // Generic, because the label's count is an int and the other properties are floats. Delay counts
  // from the start of the sequence, not from the part before.
  auto insert = [this](const AnimationSettings& settings, auto property, auto end) {
    m_sequence->Insert(settings.Delay, Tween::To(property, end, settings.Duration, {.ease = settings.EaseType}));
  };
  insert(whiteHighlightSettings, AlphaOf(highlightWhite), 0);
  insert(yellowHighlightSettings, AlphaOf(highlightYellow), 0);
  insert(healthSettings, FillOf(health), fill);
  // Same settings as the health fill, so number and bar move together.
  insert(healthSettings, count, current);
  insert(damageSettings, FillOf(damage), fill);
  // The yellow bar shrinks along with the damage bar while its alpha fades by its own settings.
  insert(damageSettings, FillOf(highlightYellow), fill);
}

void ZorbelHealthBar::Stop() {
  if (m_sequence) m_sequence->Kill();
}

// With the format {0}/{1}, value 30 of 50 reads 30/50.
void ZorbelHealthBar::ShowLabel(int value) {
  if (label) label->text = Format(labelFormat, value, m_healthMax);
}

void ZorbelHealthBar::AnimationSettings::Describe(Fields& fields) { fields(NAMED(Duration))(NAMED(EaseType))(NAMED(Delay)); }

void ZorbelHealthBar::Describe(Fields& fields) {
  fields(NAMED(inner))(NAMED(damage))(NAMED(health))(NAMED(highlightYellow))(NAMED(highlightWhite))(NAMED(label));
  fields(NAMED(damageSettings))(NAMED(healthSettings))(NAMED(scaleSettings))(NAMED(yellowHighlightSettings))(NAMED(whiteHighlightSettings));
  fields(NAMED(maxScale))(NAMED(whiteStartAlpha))(NAMED(yellowStartAlpha))(NAMED(labelFormat));
}

}  // namespace game

#include "game/ui/UIStateModifiers.h"

#include "engine/render/Sprite.h"
#include "game/ui/ColorRamp.h"
#include "game/ui/UIColorRamp.h"

namespace game {

void ObjectActivationModifier::Apply() const {
  if (Target) Target->SetActive(IsActive);
}
void ObjectActivationModifier::Revert() const {
  if (Target) Target->SetActive(!IsActive);
}

void ComponentEnabledModifier::Apply() const {
  if (Target) Target->SetEnabled(Enabled);
}
void ComponentEnabledModifier::Revert() const {
  if (Target) Target->SetEnabled(!Enabled);
}

void RectTransformModifier::Apply() const { RectTransformData.ApplyTo(Target); }

void GraphicColorModifier::Apply() const {
  if (Target) Target->color = Color;
}

void ImageSpriteModifier::Apply() const {
  if (Target) Target->sprite = Sprite;
}

void UIEffectModifier::Apply() const {
  if (!Target) return;
  if (const Ref<Graphic> graphic = Target->Get<Graphic>()) graphic->color = Color;
  Target->gradationMode = GradationMode;
  Target->gradationColor1 = GradationColor1;
  Target->gradationColor2 = GradationColor2;
  Target->gradationColor3 = GradationColor3;
  Target->gradationColor4 = GradationColor4;
  Target->gradationOffset = GradationOffset;
  Target->transitionFilter = TransitionFilter;
  Target->toneFilter = ToneFilter;
  Target->toneIntensity = ToneIntensity;
  Target->samplingFilter = SamplingFilter;
  Target->samplingIntensity = SamplingIntensity;
  Target->samplingWidth = SamplingWidth;
}

void UIColorRampModifier::Apply() const {
  if (Target) Target->SetColorRampAsset(RampAsset);
}

void LocalizedTextModifier::Apply() const {
  if (!Target) return;
  Target->fallback = FallbackText;
  Target->Show(TextKey, Replacements);
}

void ObjectActivationModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(IsActive)); }
void ComponentEnabledModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(Enabled)); }
void RectTransformModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(RectTransformData)); }
void GraphicColorModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(Color)); }
void ImageSpriteModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(Sprite)); }
void UIEffectModifier::Describe(Fields& fields) {
  fields(NAMED(Target))(NAMED(Color))(NAMED(GradationMode))(NAMED(GradationColor1))(NAMED(GradationColor2))(NAMED(GradationColor3));
  fields(NAMED(GradationColor4))(NAMED(GradationOffset))(NAMED(TransitionFilter))(NAMED(ToneFilter))(NAMED(ToneIntensity));
  fields(NAMED(SamplingFilter))(NAMED(SamplingIntensity))(NAMED(SamplingWidth));
}
void UIColorRampModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(RampAsset)); }
void LocalizedTextModifier::Describe(Fields& fields) { fields(NAMED(Target))(NAMED(TextKey))(NAMED(FallbackText))(NAMED(Replacements)); }

}  // namespace game

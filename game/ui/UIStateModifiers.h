#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/UIEffect.h"
#include "game/core/RectTransformData.h"

namespace game {

class ColorRampAsset;
class UIColorRamp;

// Each changes one thing of its target, or nothing without one.
struct ObjectActivationModifier {
  Ref<SceneObject> Target;
  bool IsActive = false;
  void Apply() const;
  void Revert() const;  // the opposite
  void Describe(Fields&);
};

struct ComponentEnabledModifier {
  Ref<Component> Target;
  bool Enabled = false;
  void Apply() const;
  void Revert() const;  // the opposite
  void Describe(Fields&);
};

struct RectTransformModifier {
  Ref<RectTransform> Target;
  game::RectTransformData RectTransformData;
  void Apply() const;
  void Describe(Fields&);
};

struct GraphicColorModifier {
  Ref<Graphic> Target;
  engine::Color Color;
  void Apply() const;
  void Describe(Fields&);
};

struct ImageSpriteModifier {
  Ref<Image> Target;
  Ref<engine::Sprite> Sprite;
  void Apply() const;
  void Describe(Fields&);
};

struct UIEffectModifier {
  Ref<UIEffect> Target;
  engine::Color Color;
  UIEffect::Gradation GradationMode{};
  engine::Color GradationColor1, GradationColor2, GradationColor3, GradationColor4;
  float GradationOffset = 0;
  UIEffect::Transition TransitionFilter{};
  UIEffect::Tone ToneFilter{};
  float ToneIntensity = 1;
  UIEffect::Sampling SamplingFilter{};
  float SamplingIntensity = 1, SamplingWidth = 1;
  void Apply() const;
  void Describe(Fields&);
};

struct UIColorRampModifier {
  Ref<UIColorRamp> Target;
  Ref<ColorRampAsset> RampAsset;
  void Apply() const;
  void Describe(Fields&);
};

struct LocalizedTextModifier {
  Ref<LocalizedText> Target;
  std::string TextKey, FallbackText;
  std::vector<std::string> Replacements;
  void Apply() const;
  void Describe(Fields&);
};

}  // namespace game

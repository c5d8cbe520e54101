#pragma once
#include "engine/base/OrderedMap.h"
#include "game/ui/UIAnimation.h"
#include "game/ui/UIAnimationConfig.h"
#include "game/ui/UIAnimationSequence.h"

namespace game {
using namespace engine;

// The animations of a sequence under a name, to be given to others.
struct UIAnimationSequencePreset {
  int Id = 0;
  std::string Name;
  UIAnimationSequenceType AnimationType = UIAnimationSequenceType::Show;
  std::vector<std::shared_ptr<UIAnimationConfig>> AnimationConfigs;
  UIAnimationSequencePreset() = default;
  explicit UIAnimationSequencePreset(const UIAnimationSequence&);  // with copies
  void Describe(Fields&);
};

class UIAnimationPresetCollection {
public:
  void Add(UIAnimationSequencePreset& preset);  // gives it the next id
  void Modify(int presetId, UIAnimationSequencePreset preset);
  void Remove(int presetId) { m_presets.Remove(presetId); }
  std::vector<UIAnimationSequencePreset> GetPresetsByType(UIAnimationSequenceType type) const;
  std::string ToJson() const;
  void FromJson(std::string_view text);  // a damaged text throws and changes nothing

private:
  OrderedMap<int, UIAnimationSequencePreset> m_presets;
};

struct UIAnimationConfigJsonConverter {  // "AnimationTypeId" tells the kind
  static std::shared_ptr<UIAnimationConfig> ReadJson(const Json& json);
  static Json WriteJson(const UIAnimationConfig& config);
};

}  // namespace game

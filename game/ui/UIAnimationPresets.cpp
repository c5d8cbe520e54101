/*
 * Stores the animations of a sequence as named presets, gives them back to sequences and turns
 * them into JSON text and back. A preset made from a sequence holds clones of its configs, and
 * ApplyPreset builds fresh animations from them, so neither side changes the other. As a config is
 * held by its base class, its JSON carries the name of its kind, from which ReadJson makes the
 * right class before it fills in the fields.
 */
#include "game/ui/UIAnimationPresets.h"

#include "engine/base/Json.h"
#include "game/ui/UIAnimations.h"

namespace game {

UIAnimationSequencePreset::UIAnimationSequencePreset(const UIAnimationSequence& sequence) : AnimationType(sequence.AnimationType()) {
  for (const Ptr<UIAnimation>& animation : sequence.Animations())
    if (animation) AnimationConfigs.push_back(animation->BaseConfig().Clone());
}

void UIAnimationSequencePreset::Describe(Fields& fields) {
  // Configs pass through the fields as JSON, since a pointer to the base doesn't tell which class
  // to make on reading.
  std::vector<Json> configs;
  for (const std::shared_ptr<UIAnimationConfig>& config : AnimationConfigs)
    configs.push_back(UIAnimationConfigJsonConverter::WriteJson(*config));
  fields(NAMED(Id))(NAMED(Name))(NAMED(AnimationType))("AnimationConfigs", configs);
  if (!fields.IsReading()) return;
  AnimationConfigs.clear();
  for (const Json& config : configs) AnimationConfigs.push_back(UIAnimationConfigJsonConverter::ReadJson(config));
}

void UIAnimationSequence::ApplyPreset(const UIAnimationSequencePreset& preset) {
  // Gathered first, so an unknown kind throws while the sequence still has its old animations.
  std::vector<Ptr<UIAnimation>> animations;
  for (const std::shared_ptr<UIAnimationConfig>& config : preset.AnimationConfigs)
    animations.push_back(UIAnimationFactory::CreateFromConfig(*config));
  SetAnimations(std::move(animations));
}

// ---- The collection

void UIAnimationPresetCollection::Add(UIAnimationSequencePreset& preset) {
  // The new id is one above the highest in use: ids 1, 2 and 5 give 6, and an empty collection
  // gives 1. Gaps aren't filled.
  int last = 0;
  for (const auto& [id, known] : m_presets) last = std::max(last, id);
  // Set before the copy is stored, so that the caller's preset and the stored one have the same
  // id.
  preset.Id = last + 1;
  m_presets[preset.Id] = preset;
}

void UIAnimationPresetCollection::Modify(int presetId, UIAnimationSequencePreset preset) { m_presets[presetId] = std::move(preset); }

std::vector<UIAnimationSequencePreset> UIAnimationPresetCollection::GetPresetsByType(UIAnimationSequenceType type) const {
  // The presets are copies, but their configs are shared with the collection, so a change to a
  // config shows in both.
  std::vector<UIAnimationSequencePreset> presets;
  for (const auto& [id, preset] : m_presets)
    if (preset.AnimationType == type) presets.push_back(preset);
  return presets;
}

std::string UIAnimationPresetCollection::ToJson() const { return JsonText(engine::ToJson(m_presets), 2); }

void UIAnimationPresetCollection::FromJson(std::string_view text) {
  if (text.empty()) return;
  // Read into a local map, as parsing may throw halfway; the member is replaced at the end.
  OrderedMap<int, UIAnimationSequencePreset> presets;
  engine::FromJson(ParseJson(text), presets);
  m_presets = std::move(presets);
}

// ---- One config

static std::shared_ptr<UIAnimationConfig> MakeConfig(const std::string& type) {
  if (type == UIAnimationTypeId::Move) return std::make_shared<UIMoveAnimationConfig>();
  if (type == UIAnimationTypeId::Rotate) return std::make_shared<UIRotateAnimationConfig>();
  if (type == UIAnimationTypeId::Scale) return std::make_shared<UIScaleAnimationConfig>();
  if (type == UIAnimationTypeId::Size) return std::make_shared<UISizeAnimationConfig>();
  if (type == UIAnimationTypeId::Fade) return std::make_shared<UIFadeAnimationConfig>();
  if (type == UIAnimationTypeId::Idle) return std::make_shared<UIIdleAnimationConfig>();
  throw Error("Unknown animation type \"" + type + "\"");
}

std::shared_ptr<UIAnimationConfig> UIAnimationConfigJsonConverter::ReadJson(const Json& json) {
  // A value that is no object, or has no text for its kind, ends as an empty name, which
  // MakeConfig refuses.
  const auto type = json.is_object() ? json.find("AnimationTypeId") : json.end();
  std::shared_ptr<UIAnimationConfig> config = MakeConfig(type != json.end() && type->is_string() ? type->get<std::string>() : "");
  engine::FromJson(json, *config);
  // Not among the described fields, so it is read by hand; without it the config keeps its initial
  // true.
  if (const auto dirty = json.find("Dirty"); dirty != json.end() && dirty->is_boolean()) config->Dirty = dirty->get<bool>();
  return config;
}

Json UIAnimationConfigJsonConverter::WriteJson(const UIAnimationConfig& config) {
  Json json = engine::ToJson(config);
  json["AnimationTypeId"] = config.AnimationTypeId();
  json["Dirty"] = config.Dirty;
  return json;
}

}  // namespace game

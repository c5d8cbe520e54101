/*
 * Turns a string into a row of model instances for each line, measured by the font and centred on
 * this object. SetText and OnEnabled both go through Layout, which does nothing while the text
 * equals the last one laid out. Otherwise the standing letters become spares, TakeOrMake draws on
 * them before instantiating prefabs, and Center shifts the finished lines. Spares left at the end
 * are destroyed.
 */
#include "game/ui/Text3D.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/MeshRenderer.h"
#include "game/core/SceneObjectExtensions.h"
#include "game/ui/Text3DFont.h"

namespace game {

void Text3D::SetText(std::string text) {
  m_text = std::move(text);
  Layout();
}

void Text3D::SetColor(engine::Color color) {
  m_color = color;
  for (const CharacterInstance& instance : m_characterInstances)
    if (instance.renderer) instance.renderer->block.Set("_Color", m_color);
}

void Text3D::OnEnabled() {
  Layout();
  // Layout may return early, so the colour is sent to the standing letters separately.
  SetColor(m_color);
}

void Text3D::Layout() {
  // Without a font the text counts as empty, which removes all letters and keeps the font from
  // being used below.
  const std::string text = m_font ? m_text : "";
  if (text == m_lastRenderedText) return;
  std::vector<CharacterInstance> spare = std::exchange(m_characterInstances, {});
  std::vector<LineInfo> lines(1);
  for (const char16_t character : ToUtf16(text)) {
    LineInfo& line = lines.back();
    if (character == '\n') {
      lines.emplace_back();
    } else if (character == ' ') {
      line.Width += m_font->WhitespaceSize + m_font->CharacterSpacing;
    } else if (const CharacterInstance instance = TakeOrMake(character, spare); instance.object) {
      if (!line.Characters.empty()) line.Width += m_font->CharacterSpacing;
      const float width = m_font->GetCharacterData(character)->Size().x;
      instance.object->transform->SetLocalPosition({line.Width + width / 2, 0, 0});
      line.Width += width;
      line.Characters.push_back(instance.object);
      m_characterInstances.push_back(instance);
    }
  }
  Center(lines);
  for (const CharacterInstance& instance : spare) Destroy(instance.object);
  // Letters that were skipped are part of this text too, so their error isn't logged again until
  // the text changes.
  m_lastRenderedText = text;
}

void Text3D::Center(const std::vector<LineInfo>& lines) const {
  float height = m_font ? m_font->LineSpacing * float(lines.size() - 1) / 2 : 0;
  for (const LineInfo& line : lines) {
    for (const Ref<SceneObject>& character : line.Characters)
      character->transform->SetLocalPosition({character->transform->LocalPosition().x - line.Width / 2, height, 0});
    if (m_font) height -= m_font->LineSpacing;
  }
}

Text3D::CharacterInstance Text3D::TakeOrMake(char32_t character, std::vector<CharacterInstance>& spare) {
  const auto known = std::ranges::find_if(spare, [&](const CharacterInstance& one) { return one.Character == character && one.object; });
  if (known != spare.end()) {
    const CharacterInstance instance = *known;
    // A spare serves one place only, so a letter that occurs twice needs two instances. The copy
    // above is taken first because erase invalidates the iterator.
    spare.erase(known);
    return instance;
  }
  const CharacterData* data = m_font->GetCharacterData(character);
  if (!data || !data->Prefab) {
    Log::Write(LogType::Error, Format("[Text3D] No character data found for character '{0}' in font '{1}', or prefab for it not "
                                      "defined!\nSkipping character.",
                                      ToUtf8(std::u16string(1, char16_t(character))), m_font->name));
    return {};
  }
  const Ref<MeshRenderer> renderer = Instantiate(data->Prefab, {.parent = transform});
  SceneObjectExtensions::SetLayerRecursive(*renderer->object, object->layer);
  if (m_material) renderer->materials.assign(1, m_material);
  renderer->block.Set("_Color", m_color);
  return {character, renderer, renderer->object};
}

void Text3D::Describe(Fields& fields) { fields(NAMED(m_text))(NAMED(m_font))(NAMED(m_material))(NAMED(m_color)); }

}  // namespace game

#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
class Material;
class MeshRenderer;
}  // namespace engine

namespace game {
using namespace engine;

class Text3DFont;

// Spells a text with models, in centred lines. Letters that stay are used again.
class Text3D : public Component {
public:
  const std::string& Text() const { return m_text; }
  void SetText(std::string text);
  engine::Color Color() const { return m_color; }
  void SetColor(engine::Color color);
  void OnEnabled() override;
  void Describe(Fields&) override;

private:
  struct CharacterInstance {
    char32_t Character;
    Ref<MeshRenderer> renderer;
    Ref<SceneObject> object;
  };
  struct LineInfo {
    float Width = 0;
    std::vector<Ref<SceneObject>> Characters;
  };
  void Layout();
  CharacterInstance TakeOrMake(char32_t character, std::vector<CharacterInstance>& spare);
  void Center(const std::vector<LineInfo>& lines) const;

  std::string m_text, m_lastRenderedText;
  Ref<Text3DFont> m_font;
  Ref<Material> m_material;  // none: the letters' own
  engine::Color m_color;
  std::vector<CharacterInstance> m_characterInstances;
};

}  // namespace game

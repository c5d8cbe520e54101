/*
 * Lays a copy of an image over the original, with a material of its own, so that its alpha can be
 * animated without touching the original.
 */
#include "game/ui/HighlightImage.h"

#include "engine/render/Material.h"

namespace game {

void HighlightImage::Show(Ref<Image> original, std::string_view shader) {
  // Showing again replaces the earlier copy instead of stacking a second one.
  Destroy();
  m_material = Assets::Make<Material>();
  m_material->shader = Shader::Find(shader);
  // Needed before Alpha is read, because its getter dereferences the value it finds.
  m_material->Set(ShaderPropertyIds::Alpha, 0.f);
  m_image = SceneObject::Make("Highlight", original->transform)->Add<Image>();
  m_image->Rectangle().SetSize(original->Rectangle().Size());
  m_image->sprite = original->sprite;
  m_image->preserveAspect = original->preserveAspect;
  m_image->color = original->color;
  m_image->material = m_material;
  // Touches pass through to what lies below.
  m_image->catchesTouch = false;
}

void HighlightImage::Destroy() {
  if (m_image) engine::Destroy(m_image->object);
  if (m_material) engine::Destroy(m_material);
  m_image = nullptr;
  m_material = nullptr;
}

Property<float> HighlightImage::Alpha() const {
  // Holds this material itself, so a property taken before another Show doesn't follow to the new
  // one.
  return {m_material, [material = m_material] { return *material->Find<float>(ShaderPropertyIds::Alpha); },
          [material = m_material](float alpha) { material->Set(ShaderPropertyIds::Alpha, alpha); }};
}

}  // namespace game

/*
 * Gives an image a material that colours it through a ramp texture, and hands the original back
 * when disabled. Enabling and changing the asset both lead to UpdateEffect, which makes the
 * material on first need and refreshes the texture.
 */
#include "game/ui/UIColorRamp.h"

#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "game/ui/ColorRamp.h"

namespace game {

void UIColorRamp::OnEnabled() {
  if (!m_targetImage) m_targetImage = Get<Image>();
  // Has to be noted before UpdateEffect replaces it, since OnDisabled puts this one back.
  if (m_targetImage) m_originalMaterial = m_targetImage->material;
  UpdateEffect();
}

void UIColorRamp::OnDisabled() {
  // The image lets go of the ramp material before that is destroyed; the cleared references make
  // the next enabling build new ones.
  if (m_targetImage) m_targetImage->material = m_originalMaterial;
  if (m_colorRampMaterial) Destroy(m_colorRampMaterial);
  if (m_colorRampTexture) Destroy(m_colorRampTexture);
  m_colorRampMaterial = nullptr;
  m_colorRampTexture = nullptr;
}

void UIColorRamp::SetColorRampAsset(Ref<game::ColorRampAsset> asset) {
  if (m_colorRampAsset == asset) return;
  m_colorRampAsset = std::move(asset);
  UpdateEffect();
}

void UIColorRamp::UpdateEffect() {
  if (!m_targetImage || !IsActiveAndEnabled()) return;  // comes when it is enabled
  if (!m_colorRampAsset || !m_colorRampAsset->ColorRamp().IsValid()) {
    m_targetImage->material = m_originalMaterial;
    return;
  }
  if (!m_colorRampMaterial) MakeMaterial();
  // Still null when the shader was not found; the image then keeps the material it has.
  if (!m_colorRampMaterial) return;
  m_colorRampAsset->ColorRamp().CreateOrUpdateColorRampTexture(m_colorRampTexture);
  const bool isRGB(m_colorRampAsset.As<ColorRampAssetRGB>());
  m_colorRampMaterial->Set("_ColorRampTex", m_colorRampTexture);
  m_colorRampMaterial->Set("_UseRGBMapping", isRGB ? 1.f : 0.f);
  m_colorRampMaterial->SetKeyword("USE_RGB_MAPPING", isRGB);
  m_targetImage->material = m_colorRampMaterial;
}

void UIColorRamp::MakeMaterial() {
  const Ref<Shader> shader = Shader::Find("UIColorRamp");
  if (!shader) {
    Log::Write(LogType::Error, "UIColorRamp shader 'UIColorRamp' not found! Make sure it's located in a 'Resources' folder!");
    return;
  }
  // A copy keeps the original's other settings and leaves the original itself untouched by the
  // shader change.
  m_colorRampMaterial = m_originalMaterial ? Instantiate(m_originalMaterial) : Assets::Make<Material>("UIColorRamp");
  m_colorRampMaterial->shader = shader;
}

void UIColorRamp::Describe(Fields& fields) { fields(NAMED(m_colorRampAsset))(NAMED(m_targetImage)); }

}  // namespace game

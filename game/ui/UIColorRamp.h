#pragma once
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

class ColorRampAsset;

// Recolours a picture while it is enabled.
class UIColorRamp : public UIComponent {
public:
  Ref<game::ColorRampAsset> ColorRampAsset() const { return m_colorRampAsset; }
  void SetColorRampAsset(Ref<game::ColorRampAsset> asset);
  void UpdateEffect();
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  void MakeMaterial();
  Ref<game::ColorRampAsset> m_colorRampAsset;
  Ref<Image> m_targetImage;  // none: the one beside it
  Ref<Material> m_originalMaterial, m_colorRampMaterial;
  Ref<Texture> m_colorRampTexture;
};

}  // namespace game

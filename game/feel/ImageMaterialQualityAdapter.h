#pragma once
#include "engine/render/Material.h"
#include "engine/render/Quality.h"
#include "engine/ui/Graphic.h"

namespace game {
using namespace engine;

// Gives the picture beside it a material that the level of quality can afford.
class ImageMaterialQualityAdapter : public UIComponent {
public:
  int MinHighQuality = 0;
  Ref<Material> HighQualityMaterial, LowQualityMaterial;
  void Describe(Fields& f) override { f(NAMED(MinHighQuality))(NAMED(HighQualityMaterial))(NAMED(LowQualityMaterial)); }

private:
  void OnEnabled() override { Get<Graphic>()->material = Quality::Level() < MinHighQuality ? LowQualityMaterial : HighQualityMaterial; }
};

}  // namespace game

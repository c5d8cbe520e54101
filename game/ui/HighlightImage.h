#pragma once
#include "engine/motion/Property.h"
#include "engine/render/ShaderValues.h"
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

struct ShaderPropertyIds {  // names of shader values, looked up once
  static inline const ShaderName Alpha = "_Alpha";
};

// The same picture once more above another, adding its light.
class HighlightImage {
public:
  void Show(Ref<Image> original, std::string_view shader);  // dark at first
  void Destroy();
  Ref<Image> Picture() const { return m_image; }
  Property<float> Alpha() const;

private:
  Ref<Image> m_image;
  Ref<Material> m_material;
};

}  // namespace game

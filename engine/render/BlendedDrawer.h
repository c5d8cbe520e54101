#pragma once
#include "engine/render/BlendedRenderer.h"
#include "engine/render/WorldQuads.h"

namespace engine {

// Draws all blended renderers that a camera sees: by queue, sorting layer and sorting order, then from far to near.
class BlendedDrawer {
public:
  explicit BlendedDrawer(const Camera&);
  void Draw();
  size_t CallCount() const { return m_quads.Calls().size(); }

private:
  WorldQuads m_quads;
};

}  // namespace engine

#pragma once
#include "engine/render/BlendedRenderer.h"
#include "engine/render/WorldQuads.h"

namespace engine {

// Draws all blended renderers that a camera sees: by queue, sorting layer and sorting order, then from far to near.
class BlendedDrawer {
public:
  explicit BlendedDrawer(const Camera&);
  void DrawSilhouettes();  // of what is hidden, on the solid models that hide it
  void Draw();             // all others
  size_t CallCount() const { return m_quads.Calls().size(); }

private:
  void Draw(bool silhouettes);
  WorldQuads m_quads;
};

}  // namespace engine

#pragma once
#include <vector>

#include "engine/ui/CanvasWalk.h"

namespace engine {

// Puts quads of all graphics into one buffer, and those that share a picture, a material and a mask into one call.
class CanvasDrawer {
public:
  void Add(const CanvasWalk&, const Camera*);  // those canvases that this camera draws
  void Draw();
  size_t CallCount() const { return m_calls.size(); }

private:
  struct Vertex {
    Vec2 position, uv;
    glm::u8vec4 color;
    float edge;
  };
  struct Call {
    Ref<Texture> texture;
    Ref<Material> material;
    Vec4 clip;  // on the screen: low, high
    Vec2 softness;
    size_t begin, end;  // vertices
  };
  void AddMesh(const UIMesh&, const Graphic&, float alpha);
  Call& CallFor(const Ref<Texture>&, const Ref<Material>&, bool isGlyphsOnly);
  std::vector<Vertex> m_vertices;
  std::vector<Call> m_calls;
  Vec4 m_clip{0};
  Vec2 m_softness{0};
};

}  // namespace engine

#pragma once
#include <cstddef>
#include <vector>

namespace engine {

// Quads that are sent anew for every picture. Each is four vertices, drawn as two triangles.
class QuadBuffer {
public:
  struct Slot {  // a shader's input, found in each vertex
    const char* name;
    int numbers;
    size_t offset;
    bool isColor = false;  // bytes instead of floats
  };
  QuadBuffer(size_t vertexSize, const std::vector<Slot>&);
  template <class T> void Fill(const std::vector<T>& vertices) { Fill(vertices.data(), vertices.size()); }
  void Draw(size_t begin, size_t end) const;  // vertices; after Fill

private:
  void Fill(const void* vertices, size_t count);
  size_t m_vertexSize, m_indexedQuads = 0;
  unsigned m_vertexArray = 0, m_vertices = 0, m_indices = 0;
};

}  // namespace engine

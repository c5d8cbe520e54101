#pragma once
#include <glm/glm.hpp>
#include <optional>
#include <vector>

namespace engine {

// Finds places for small rectangles on a big one, in rows like books on shelves.
class ShelfPacker {
public:
  explicit ShelfPacker(glm::ivec2 size) : m_size(size) {}
  std::optional<glm::ivec2> Place(glm::ivec2 size);  // none: there is no room left

private:
  struct Shelf {
    int y, height, filled;
  };
  Shelf* FindShelf(glm::ivec2 size);
  glm::ivec2 m_size;
  std::vector<Shelf> m_shelves;
  int m_top = 0;
};

}  // namespace engine

#include "engine/render/ShelfPacker.h"

namespace engine {

std::optional<glm::ivec2> ShelfPacker::Place(glm::ivec2 size) {
  if (size.x > m_size.x) return {};
  for (Shelf& shelf : m_shelves) {
    const bool wastesMuch = size.y * 4 < shelf.height * 3;
    if (size.y > shelf.height || wastesMuch || shelf.filled + size.x > m_size.x) continue;
    const glm::ivec2 place(shelf.filled, shelf.y);
    shelf.filled += size.x;
    return place;
  }
  if (m_top + size.y > m_size.y) return {};
  m_shelves.push_back({m_top, size.y, size.x});
  m_top += size.y;
  return glm::ivec2(0, m_shelves.back().y);
}

}  // namespace engine

#include "engine/render/ShelfPacker.h"

namespace engine {

ShelfPacker::Shelf* ShelfPacker::FindShelf(glm::ivec2 size) {  // the lowest that it fits on
  Shelf* lowest = nullptr;
  for (Shelf& shelf : m_shelves) {
    const bool fits = size.y <= shelf.height && shelf.filled + size.x <= m_size.x;
    if (fits && (!lowest || shelf.height < lowest->height)) lowest = &shelf;
  }
  return lowest;
}

std::optional<glm::ivec2> ShelfPacker::Place(glm::ivec2 size) {
  const bool hasRoom = size.x <= m_size.x && m_top + size.y <= m_size.y;
  Shelf* shelf = FindShelf(size);
  const bool wastesMuch = !shelf || size.y * 4 < shelf->height * 3;
  if (wastesMuch && hasRoom) {
    shelf = &m_shelves.emplace_back(Shelf{m_top, size.y, 0});
    m_top += size.y;
  }
  if (!shelf) return {};
  const glm::ivec2 place(shelf->filled, shelf->y);
  shelf->filled += size.x;
  return place;
}

}  // namespace engine

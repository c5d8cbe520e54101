#include "engine/ui/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
class Field {
public:
  Field(glm::ivec2 corner, glm::ivec2 size, int spread)
      : m_corner(corner), m_size(size), m_spread(spread), m_squares(Count(), float(spread * spread)), m_turns(Count()) {}

  void Add(const OutlineEdge& edge) {
    const OutlineEdge here{edge.from - m_corner, edge.to - m_corner};
    Measure(here);
    Turn(here);
  }

  std::vector<uint8_t> Bytes() const {
    std::vector<uint8_t> bytes(Count());
    for (int y = 0, i = 0; y < m_size.y; ++y) {
      int turns = 0;  // of the outline around this pixel: none outside
      for (int x = 0; x < m_size.x; ++x, ++i) {
        turns += m_turns[i];
        const float share = std::sqrt(m_squares[i]) / float(m_spread);
        bytes[i] = uint8_t(std::clamp(128 + (turns ? share : -share) * 128, 0.f, 255.f));
      }
    }
    return bytes;
  }

private:
  size_t Count() const { return size_t(m_size.x) * m_size.y; }

  void Measure(const OutlineEdge& edge) {  // only pixels that are near enough
    const Vec2 low = glm::min(edge.from, edge.to) - float(m_spread), high = glm::max(edge.from, edge.to) + float(m_spread);
    const glm::ivec2 first = glm::max(glm::ivec2(glm::floor(low)), 0), last = glm::min(glm::ivec2(glm::ceil(high)), m_size);
    const Vec2 along = edge.to - edge.from;
    const float scale = 1 / std::max(glm::dot(along, along), 1e-9f);
    for (int y = first.y; y < last.y; ++y) {
      float* square = &m_squares[size_t(y) * m_size.x];
      for (int x = first.x; x < last.x; ++x) {
        const Vec2 way = Vec2(float(x) + 0.5f, float(y) + 0.5f) - edge.from;
        const Vec2 rest = way - along * std::clamp(glm::dot(way, along) * scale, 0.f, 1.f);
        square[x] = std::min(square[x], glm::dot(rest, rest));
      }
    }
  }

  void Turn(const OutlineEdge& edge) {  // the outline passes to the left of the pixels from here on
    const bool goesUp = edge.to.y > edge.from.y;
    const OutlineEdge up = goesUp ? edge : OutlineEdge{edge.to, edge.from};
    const int first = int(std::ceil(up.from.y - 0.5f)), end = int(std::ceil(up.to.y - 0.5f));
    for (int y = first; y < end; ++y) {
      const float share = (float(y) + 0.5f - up.from.y) / (up.to.y - up.from.y);
      const int x = int(std::ceil(up.from.x + (up.to.x - up.from.x) * share - 0.5f));
      m_turns[size_t(y) * m_size.x + x] += goesUp ? 1 : -1;
    }
  }

  Vec2 m_corner;
  glm::ivec2 m_size;
  int m_spread;
  std::vector<float> m_squares;  // of the distances
  std::vector<int> m_turns;
};
}  // namespace

std::vector<uint8_t> DistanceField(std::span<const OutlineEdge> outline, glm::ivec2 corner, glm::ivec2 size, int spread) {
  Field field(corner, size, spread);
  for (const OutlineEdge& edge : outline) field.Add(edge);
  return field.Bytes();
}

}  // namespace engine

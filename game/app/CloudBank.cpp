#include "game/app/CloudBank.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Sprite.h"
#include "engine/render/SpriteFiles.h"
#include "engine/render/Texture.h"

namespace game {

static constexpr int Square = 8, Shine = 2;  // pixels of a cloud's picture; how far they shine into their neighbours
static constexpr float Tile = 30;            // units of the canvas

void CloudBank::OnStarted() {
  m_clouds = object->GetAllBelow<Image>(true);
  std::ranges::reverse(m_clouds);
  for (const Ref<Image>& cloud : m_clouds) cloud->culled = true;  // drawn here
}

// ---- What a cloud covers

const CloudBank::Picture& CloudBank::PictureOf(const Ref<Sprite>& sprite) {
  const auto known = std::ranges::find(m_pictures, sprite, &Picture::sprite);
  if (known != m_pictures.end()) return *known;
  const Rect uv = sprite->Uv();
  const Texture& texture = *sprite->texture;
  const Vec2 scale(texture.Width(), texture.Height());
  const glm::ivec2 low(glm::round(uv.Min() * scale)), size(glm::round(uv.Size() * scale));
  Picture picture{sprite, (size.x + Square - 1) / Square, (size.y + Square - 1) / Square, {}};
  for (int row = 0; row < picture.rows; ++row)
    for (int column = 0; column < picture.columns; ++column) {
      float least = 1, most = 0;  // with the pixels around, which shine in
      for (int y = std::max(row * Square - Shine, 0); y <= std::min((row + 1) * Square + Shine, size.y) - 1; ++y)
        for (int x = std::max(column * Square - Shine, 0); x <= std::min((column + 1) * Square + Shine, size.x) - 1; ++x) {
          const float alpha = texture.Pixel(low.x + x, low.y + y).a;
          least = std::min(least, alpha);
          most = std::max(most, alpha);
        }
      picture.squares.push_back(least > 0.998f ? Cover::Full : most > 0 ? Cover::Some : Cover::None);
    }
  return m_pictures.emplace_back(std::move(picture));
}

CloudBank::Cover CloudBank::Picture::Of(Vec2 from, Vec2 to) const {
  const Vec2 size(columns, rows);
  const glm::ivec2 low = glm::max(glm::ivec2(glm::floor(from * size)), 0),
                   high = glm::min(glm::ivec2(glm::ceil(to * size)), glm::ivec2(columns, rows));
  bool hasNone = false, hasFull = false;
  for (int row = low.y; row < high.y; ++row)
    for (int column = low.x; column < high.x; ++column) {
      const Cover cover = squares[size_t(row * columns + column)];
      if (cover == Cover::Some) return cover;
      (cover == Cover::None ? hasNone : hasFull) = true;
    }
  return hasNone && hasFull ? Cover::Some : hasFull ? Cover::Full : Cover::None;
}

// ---- Drawing

void CloudBank::Draw(UIMesh& mesh) {
  const Vec2 corner = Rectangle().LocalRect().Min();
  const glm::ivec2 tiles(glm::ceil(Rectangle().Size() / Tile));
  std::vector<bool> isCovered(size_t(tiles.x * tiles.y));
  std::vector<std::pair<Ref<Texture>, std::array<UIVertex, 4>>> pieces;
  std::vector<Ref<Sprite>> sprites;
  for (const Ref<Image>& cloud : m_clouds) sprites.push_back(cloud->sprite);
  if (m_pictures.empty()) DecodeTogether(sprites);
  for (const Ref<Image>& cloud : m_clouds) {
    if (!cloud->object->IsActive()) continue;
    const Picture& picture = PictureOf(cloud->sprite);
    const Rect uv = cloud->sprite->Uv();
    const Vec2 low = cloud->Rectangle().LocalRect().Min() + Vec2(cloud->transform->LocalPosition()), size = cloud->Rectangle().Size();
    const glm::ivec2 first = glm::max(glm::ivec2(glm::floor((low - corner) / Tile)), 0),
                     end = glm::min(glm::ivec2(glm::ceil((low + size - corner) / Tile)), tiles);
    const auto edge = [&](int column, int row) { return glm::clamp(corner + Vec2(column, row) * Tile, low, low + size); };
    const auto vertex = [&](Vec2 at) { return UIVertex{at, uv.Min() + (at - low) / size * uv.Size(), color}; };
    for (int row = first.y; row < end.y; ++row) {
      int start = first.x;  // of the tiles beside each other where it is seen
      for (int column = first.x; column <= end.x; ++column) {
        Cover cover = Cover::None;
        if (column < end.x && !isCovered[size_t(row * tiles.x + column)])
          cover = picture.Of((edge(column, row) - low) / size, (edge(column + 1, row + 1) - low) / size);
        if (cover == Cover::Full) isCovered[size_t(row * tiles.x + column)] = edge(column + 1, row + 1) - edge(column, row) == Vec2(Tile);
        if (cover != Cover::None) continue;
        const Vec2 from = edge(start, row), to = edge(column, row + 1);
        if (start < column)
          pieces.push_back({cloud->sprite->texture, {vertex(from), vertex({from.x, to.y}), vertex(to), vertex({to.x, from.y})}});
        start = column + 1;
      }
    }
  }
  for (auto piece = pieces.rbegin(); piece != pieces.rend(); ++piece) {  // the farthest first
    mesh.texture = piece->first;
    mesh.Quad(piece->second);
  }
}

}  // namespace game

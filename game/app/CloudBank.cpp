#include "game/app/CloudBank.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Screen.h"
#include "engine/device/Window.h"
#include "engine/render/Curtain.h"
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

glm::ivec2 CloudBank::Tiles() const { return glm::ceil(Rectangle().Size() / Tile); }

void CloudBank::OnLateFrame() {
  m_pieces.clear();
  const bool isMoving = Window::IsOpen() && std::ranges::any_of(m_clouds, [](const auto& cloud) { return cloud->object->IsActive(); });
  Curtain::moving = isMoving ? transform : nullptr;
  if (!isMoving) return;
  if (m_pictures.empty()) {
    std::vector<Ref<Sprite>> sprites;
    for (const Ref<Image>& cloud : m_clouds) sprites.push_back(cloud->sprite);
    DecodeTogether(sprites);
  }
  m_isCovered.assign(size_t(Tiles().x * Tiles().y), false);
  for (const Ref<Image>& cloud : m_clouds)
    if (cloud->object->IsActive()) Cut(*cloud);
  Curtain::gap = Gap();
}

// Into rows of tiles, without those that nearer clouds cover.
void CloudBank::Cut(const Image& cloud) {
  const Picture& picture = PictureOf(cloud.sprite);
  const Rect uv = cloud.sprite->Uv();
  const Vec2 corner = Rectangle().LocalRect().Min(), size = cloud.Rectangle().Size(),
             low = cloud.Rectangle().LocalRect().Min() + Vec2(cloud.transform->LocalPosition());
  const glm::ivec2 tiles = Tiles(), first = glm::max(glm::ivec2(glm::floor((low - corner) / Tile)), 0),
                   end = glm::min(glm::ivec2(glm::ceil((low + size - corner) / Tile)), tiles);
  const auto edge = [&](int column, int row) { return glm::clamp(corner + Vec2(column, row) * Tile, low, low + size); };
  const auto vertex = [&](Vec2 at) { return UIVertex{at, uv.Min() + (at - low) / size * uv.Size(), color}; };
  for (int row = first.y; row < end.y; ++row) {
    int start = first.x;  // of the tiles beside each other where it is seen
    for (int column = first.x; column <= end.x; ++column) {
      const size_t tile = size_t(row * tiles.x + column);
      const Vec2 from = edge(column, row), to = edge(column + 1, row + 1);
      Cover cover = Cover::None;
      if (column < end.x && !m_isCovered[tile]) cover = picture.Of((from - low) / size, (to - low) / size);
      if (cover == Cover::Full) m_isCovered[tile] = to - from == Vec2(Tile);
      if (cover != Cover::None) continue;
      const Vec2 left = edge(start, row), right = edge(column, row + 1);
      if (start < column)
        m_pieces.push_back({cloud.sprite->texture, {vertex(left), vertex({left.x, right.y}), vertex(right), vertex({right.x, left.y})}});
      start = column + 1;
    }
  }
}

Rect CloudBank::Gap() const {
  const glm::ivec2 tiles = Tiles();
  glm::ivec2 low = tiles, high(0);
  for (int row = 0; row < tiles.y; ++row)
    for (int column = 0; column < tiles.x; ++column)
      if (!m_isCovered[size_t(row * tiles.x + column)]) {
        low = glm::min(low, {column, row});
        high = glm::max(high, {column + 1, row + 1});
      }
  if (high.x == 0) return {};
  const Vec2 corner = Rectangle().LocalRect().Min(), screen(Screen::Size().width, Screen::Size().height);
  const auto share = [&](glm::ivec2 tile) {
    return glm::clamp(Vec2(Rectangle().ToWorld() * Vec4(corner + Vec2(tile) * Tile, 0, 1)) / screen, 0.f, 1.f);
  };
  const Vec2 from = share(low - 1), to = share(high + 1);  // what smooths edges looks a little farther
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

void CloudBank::Draw(UIMesh& mesh) {
  for (auto piece = m_pieces.rbegin(); piece != m_pieces.rend(); ++piece) {  // the farthest first
    mesh.texture = piece->first;
    mesh.Quad(piece->second);
  }
}

}  // namespace game

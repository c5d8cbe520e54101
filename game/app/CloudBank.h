#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

// Draws the clouds below it as one picture, without what stands behind others: they lie five deep, and without a graphics chip each
// layer takes as long as the first. It also tells the curtain's gap.
class CloudBank : public Graphic {
public:
  void Draw(UIMesh&) override;

private:
  enum class Cover : uint8_t { None, Some, Full };
  struct Picture {  // how much its squares cover
    Ref<Sprite> sprite;
    int columns = 0, rows = 0;
    std::vector<Cover> squares;
    Cover Of(Vec2 from, Vec2 to) const;  // shares of its size
  };
  void OnStarted() override;
  void OnLateFrame() override;
  void Cut(const Image& cloud);
  glm::ivec2 Tiles() const;
  Rect Gap() const;  // around all that no cloud covers, in shares of the screen
  const Picture& PictureOf(const Ref<Sprite>&);
  std::vector<Ref<Image>> m_clouds;  // the nearest first
  std::vector<Picture> m_pictures;
  std::vector<std::pair<Ref<Texture>, std::array<UIVertex, 4>>> m_pieces;  // the nearest first
  std::vector<bool> m_isCovered;                                           // tile by tile
};

}  // namespace game

#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

// Draws the clouds below it as one picture, without what stands behind others: they lie five deep, and without a graphics chip all
// that is drawn twice takes its time.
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
  const Picture& PictureOf(const Ref<Sprite>&);
  std::vector<Ref<Image>> m_clouds;  // the nearest first
  std::vector<Picture> m_pictures;
};

}  // namespace game

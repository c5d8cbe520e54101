/*
 * Finds the button's image during Init and, unless overridePixelPerfect is set, rounds the
 * rectangle's size and place to whole pixels.
 */
#include "game/ui/ZorbelButton.h"

#include <cmath>

#include "engine/render/Sprite.h"

namespace game {

void ZorbelButton::Init() {
  ZorbelPressable::Init();
  m_zorbelButton->tint = false;
  m_buttonImage = m_zorbelButton->targetGraphic ? m_zorbelButton->targetGraphic.As<Image>() : Get<Image>();
  if (!overridePixelPerfect) MakePixelPerfect();
}

// Grows to the sprite if that is larger, then up to even numbers, so that half the size is whole
// too: 101.2 becomes 2 * ceil(50.6) = 102. The place is rounded down, -3.2 to -4.
void ZorbelButton::MakePixelPerfect() {
  if (!m_buttonImage) return;
  RectTransform& rectangle = Rectangle();
  Vec2 size = rectangle.Size();
  if (const Ref<Sprite>& sprite = m_buttonImage->sprite) size = glm::max(size, sprite->rect.Size());
  rectangle.SetSize(2.f * glm::ceil(size / 2.f));
  const Vec3 place = rectangle.LocalPosition();
  rectangle.SetLocalPosition({std::floor(place.x), std::floor(place.y), 0});
}

void ZorbelButton::Describe(Fields& fields) {
  ZorbelPressable::Describe(fields);
  fields(NAMED(overridePixelPerfect));
}

}  // namespace game

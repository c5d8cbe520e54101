#pragma once
#include "engine/ui/UIComponent.h"
#include "game/core/ResourceType.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// A small badge with a gain or a loss: "+5".
class CurrencyPin : public UIComponent {
public:
  void Init(const ResourceData&);
  void Describe(Fields& f) override;

private:
  Ref<Image> currencyIcon;
  Ref<Text> currencyValue;
};

}  // namespace game

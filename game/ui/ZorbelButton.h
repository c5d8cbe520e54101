#pragma once
#include "engine/ui/Image.h"
#include "game/ui/ZorbelPressable.h"

namespace game {

// A button that is pressed like that, and stands on whole pixels.
class ZorbelButton : public ZorbelPressable {
public:
  bool overridePixelPerfect = false;  // leaves size and place as they are
  void MakePixelPerfect();
  void Describe(Fields&) override;

protected:
  void Init() override;

private:
  Ref<Image> m_buttonImage;
};

}  // namespace game

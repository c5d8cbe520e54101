#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"

namespace game {
using namespace engine;

// A tab. Its pictures are there only while it is the active one.
class ZorbelNavigationButton : public UIComponent {
public:
  Ref<Image> icon, activeState;
  float activeIconScale = 1, inactiveIconScale = 0.8f;
  float scaleDuration = 0.1f;
  void Enable() { Get<Button>()->interactable = true; }
  void Disable() { Get<Button>()->interactable = false; }
  void ShowActive(bool animated);
  void ShowInactive();
  void Describe(Fields&) override;

private:
  void OnCreated() override { ShowPictures(false); }
  void ShowPictures(bool);
};

}  // namespace game

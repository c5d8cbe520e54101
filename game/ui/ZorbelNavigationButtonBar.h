#pragma once
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

class ZorbelNavigationButton;
class ZorbelSnapScrollRect;

// The tabs below it stand for the pages of a scroll view, in order. Their clicks are bound in content: "ButtonClick(2)".
class ZorbelNavigationButtonBar : public UIComponent {
public:
  Ref<ZorbelSnapScrollRect> targetScrollRect;
  void ButtonClick(int index);
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnSnapStart(int oldItemIndex, int newItemIndex);
  void OnSnapEnd(int /*itemIndex*/) { m_snapping = false; }
  Ref<ZorbelNavigationButton> TabOf(int page) const;  // none: it has no tab
  std::vector<Ref<ZorbelNavigationButton>> m_buttons;
  bool m_snapping = false;
};

}  // namespace game

#pragma once
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

// A widget of its own kind in a group of cheats.
class CheatDebugPanelCustomWidget : public UIComponent {
public:
  Event<> OnRectTransformDimensionsChanged;

private:
  void OnResized() override { OnRectTransformDimensionsChanged.Raise(); }
};

}  // namespace game

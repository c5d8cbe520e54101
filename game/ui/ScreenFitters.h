#pragma once
#include "engine/base/Event.h"
#include "engine/ui/Canvas.h"

namespace game {
using namespace engine;

class TabletMatchFitter : public UIComponent {  // a tablet's canvas goes by its height, a phone's by its width
public:
  void Describe(Fields& fields) override { fields(NAMED(_canvasScaler))(NAMED(_fit)); }

private:
  void OnCreated() override;
  Ref<Canvas> _canvasScaler;
  float _fit = 1;
};

// Stands for screens that change their size while the game runs. Phones don't, so nothing raises it.
struct CanvasFitter : UIComponent {
  static inline Event<> OnScreenResolutionChanged;
  Ref<Canvas> canvasScaler;
  void Describe(Fields& fields) override { fields(NAMED(canvasScaler)); }
};

}  // namespace game

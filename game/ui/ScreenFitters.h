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

// A popup's button that may be missing: while it is shown, its window is higher.
class RoomInWindow : public UIComponent {
public:
  void Describe(Fields& fields) override { fields(NAMED(m_window))(NAMED(m_height)); }

private:
  void OnEnabled() override { Grow(m_height); }
  void OnDisabled() override { Grow(-m_height); }
  void Grow(float by);
  Ref<RectTransform> m_window;
  float m_height = 0;
};

// Stands for screens that change their size while the game runs. Phones don't, so nothing raises it.
struct CanvasFitter : UIComponent {
  static inline Event<> OnScreenResolutionChanged;
  Ref<Canvas> canvasScaler;
  void Describe(Fields& fields) override { fields(NAMED(canvasScaler)); }
};

}  // namespace game

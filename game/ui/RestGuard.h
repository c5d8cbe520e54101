#pragma once
#include "engine/base/Time.h"
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

// Whoever steers while a screen comes by itself goes on swiping or tapping, and means none of its buttons.
// On that screen's object it lets them answer once the screen has stood untouched for a moment, or long enough, and goes.
class RestGuard : public UIComponent {
private:
  void OnEnabled() override { LetAnswer(false); }
  void OnDisabled() override;
  void OnLateFrame() override;
  void LetAnswer(bool);
  double m_opened = Time::unscaledNow, m_restsSince = m_opened;
};

}  // namespace game

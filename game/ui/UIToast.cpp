#include "game/ui/UIToast.h"

#include "engine/base/Wait.h"

namespace game {

void UIToast::Describe(Fields& fields) { fields(NAMED(m_text))(NAMED(m_showHideAnimator)); }

Task<> UIToast::ShowAsync(std::string text, float duration, bool skipAnimation, Token token) {
  m_text->text = text;
  co_await m_showHideAnimator->ForceShowAsync(skipAnimation);
  co_await Delay(duration, Clock::Unscaled, token);
  co_await m_showHideAnimator->HideAsync(skipAnimation);
}

}  // namespace game

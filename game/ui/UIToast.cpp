/*
 * Shows a text, waits out its duration on unscaled time and hides it again, all through one
 * animator. A touch or key press in a later frame hides it sooner.
 */
#include "game/ui/UIToast.h"

#include "engine/base/Wait.h"
#include "engine/ui/LatestTouch.h"

namespace game {

void UIToast::Describe(Fields& fields) { fields(NAMED(m_text))(NAMED(m_showHideAnimator)); }

Task<> UIToast::ShowAsync(std::string text, float duration, bool skipAnimation, Token token) {
  m_text->text = text;
  m_shownAt = Time::frame;
  co_await m_showHideAnimator->ForceShowAsync(skipAnimation);
  // Only this wait takes the token; the two animations run without it.
  co_await Delay(duration, Clock::Unscaled, token);
  co_await m_showHideAnimator->HideAsync(skipAnimation);
}

void UIToast::OnFrame() {
  if (Time::frame != m_shownAt && AnyWentDownAnew()) Hide();
}

}  // namespace game

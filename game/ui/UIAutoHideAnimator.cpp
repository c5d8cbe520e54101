/*
 * Keeps an animator shown until a minimum time has passed since the last Show, then hides it.
 */
#include "game/ui/UIAutoHideAnimator.h"

#include "game/ui/UIAnimator.h"

namespace game {

void UIAutoHideAnimator::OnStarted() {
  if (m_animator) m_animator->ForceHide(true);
  m_visible = false;
}

void UIAutoHideAnimator::OnFrame() {
  // With 0.15, shows at 10.0 and 10.1 keep it up until about 10.25, as each Show restarts the
  // count.
  if (m_animator && m_visible && Time::now - m_lastShowTime >= m_minimumDuration) Hide();
}

void UIAutoHideAnimator::Show() {
  m_lastShowTime = Time::now;
  m_visible = true;
  if (m_animator) m_animator->Show();
}

void UIAutoHideAnimator::Hide() {
  m_lastShowTime = 0;
  m_visible = false;
  if (m_animator) m_animator->ForceHide();
}

void UIAutoHideAnimator::Describe(Fields& fields) {
  fields(NAMED(m_animator))(NAMED(m_minimumDuration));
  fields.Operation<&UIAutoHideAnimator::Show>("Show").Operation<&UIAutoHideAnimator::Hide>("Hide");
}

}  // namespace game

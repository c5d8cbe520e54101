/*
 * Moves the alpha of a text up and down between 0 and 1 by a fixed step per frame, so its pace
 * follows the frame rate: at 0.01 one way takes about 100 frames.
 */
#include "game/ui/ZorbelTextFlash.h"

#include <algorithm>

namespace game {

void ZorbelTextFlash::OnCreated() {
  m_text = Get<Text>();
  m_textAlpha = startAlpha;
  m_fadeIn = startFadingIn;
}

void ZorbelTextFlash::OnFrame() {
  m_textAlpha += m_fadeIn ? alphaChangePerFrame : -alphaChangePerFrame;
  // Tested before the clamp, which would hide the overshoot: 0.995 becomes 1.005, turns round and
  // is shown as 1.
  if (m_textAlpha > 1) m_fadeIn = false;
  if (m_textAlpha < 0) m_fadeIn = true;
  m_textAlpha = std::clamp(m_textAlpha, 0.f, 1.f);
  // The text's own colour is replaced by white.
  m_text->color = {1, 1, 1, m_textAlpha};
}

void ZorbelTextFlash::Describe(Fields& fields) { fields(NAMED(alphaChangePerFrame))(NAMED(startAlpha))(NAMED(startFadingIn)); }

}  // namespace game

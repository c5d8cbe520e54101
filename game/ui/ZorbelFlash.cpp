/*
 * Plays a flash as one sequence on the highlight's alpha: up to maxAlpha, the callback, then down
 * to 0. Calling again midway kills the old sequence and begins from 0.
 */
#include "game/ui/ZorbelFlash.h"

namespace game {

void ZorbelFlash::Highlight(std::function<void()> onFlashInComplete) {
  if (m_chain) m_chain->Kill();
  m_highlight.Alpha().set(0);
  m_chain = Sequence::Make({.owner = this});
  m_chain->Append(Tween::To(m_highlight.Alpha(), maxAlpha, flashUp, {.ease = Ease::InQuad}));
  m_chain->Append(std::move(onFlashInComplete));
  m_chain->Append(Tween::To(m_highlight.Alpha(), 0, flashDown, {.ease = Ease::OutQuad}));
}

void ZorbelFlash::Describe(Fields& fields) { fields(NAMED(maxAlpha))(NAMED(flashUp))(NAMED(flashDown)); }

}  // namespace game

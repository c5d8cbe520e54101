/*
 * Moves the shown frame time a tenth of the way to each new unscaled delta.
 */
#include "game/devtools/FPSDisplay.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"

namespace game {

void FPSDisplay::OnFrame() {
  deltaTime += (Time::unscaledDelta - deltaTime) * 0.1f;
  m_text->text = Format("{0:0.0} ms ({1:0.} fps)", deltaTime * 1000, 1 / deltaTime);
}

}  // namespace game

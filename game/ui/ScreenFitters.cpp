/*
 * Fits the interface to its room: the canvas once at creation, by the screen's shape, and a window
 * whenever its optional button comes or goes.
 */
#include "game/ui/ScreenFitters.h"

#include "engine/device/Screen.h"
#include "game/ui/AspectRatioUtility.h"

namespace game {

void TabletMatchFitter::OnCreated() {
  const auto size = Screen::Size();
  switch (AspectRatioUtility::ToAspectRation(float(size.width) / float(size.height))) {
    case AspectRatio::treQuarti:
    case AspectRatio::dueTerzi:
      _canvasScaler->match = _fit;
      return;
    case AspectRatio::noveSedicesimi:
    case AspectRatio::ultrawideP:
    case AspectRatio::iPhoneXP:
      _canvasScaler->match = 0;
      return;
    default:
      return;
  }
}

void RoomInWindow::Grow(float by) {
  // A change relative to the present height, so several buttons can share one window.
  if (m_window) m_window->SetSizeDelta(m_window->SizeDelta() + Vec2(0, by));
}

}  // namespace game

/*
 * Fades a cover in and out and holds the back button meanwhile; Show and Hide pass the same object
 * as the holder, so each Hide releases what Show held.
 */
#include "game/ui/LoadingOverlay.h"

#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/ui/BackButtonService.h"

namespace game {

void LoadingOverlay::Describe(Fields& fields) { fields(NAMED(m_background))(NAMED(m_canvasGroup)); }

void LoadingOverlay::OnCreated() {
  Hide(0, true);
  m_isInitialized = true;
}

void LoadingOverlay::Show(float fadeDuration, bool showBackground) {
  // Activated before the fade, so that if OnCreated runs now, its Hide comes first and doesn't
  // undo the showing.
  if (!m_isInitialized) object->SetActive(true);
  if (const auto backButton = ServiceLocator::FindGlobal<BackButtonService>()) backButton->Hold(*this);
  m_background->SetActive(showBackground);
  CanvasGroupExtensions::Fade(*m_canvasGroup, 1, {}, fadeDuration);
}

void LoadingOverlay::Hide(float fadeDuration, bool disableAfterFade) {
  CanvasGroupExtensions::Fade(*m_canvasGroup, 0, {}, fadeDuration, disableAfterFade);
  if (const auto backButton = ServiceLocator::FindGlobal<BackButtonService>()) backButton->Release(*this);
}

}  // namespace game

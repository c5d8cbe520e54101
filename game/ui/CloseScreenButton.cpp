/*
 * Closes the enclosing screen through the UIService when clicked, listening from OnEnabled to
 * OnDisabled.
 */
#include "game/ui/CloseScreenButton.h"

#include "game/core/ServiceLocator.h"
#include "game/ui/UIService.h"

namespace game {

void CloseScreenButton::OnEnabled() { clicked.Add(this, &CloseScreenButton::Close); }
void CloseScreenButton::OnDisabled() {
  clicked.Remove(this, &CloseScreenButton::Close);
  Button::OnDisabled();
}

void CloseScreenButton::Close() {
  // Looked up at the first click and then kept; with no screen above, the click does nothing.
  if (!m_parentScreen) m_parentScreen = object->GetAbove<IUIScreen>(true);
  if (m_parentScreen) ServiceLocator::Global()->Get<UIService>()->CloseScreen(m_parentScreen);
}

}  // namespace game

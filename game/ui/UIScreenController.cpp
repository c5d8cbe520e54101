/*
 * Gathers the plain screens below its object on first use and, at start, hides those with neither
 * a GameStateVisibility nor a GameStateInvisibility.
 */
#include "game/ui/UIScreenController.h"

#include "game/ui/GameStateVisibility.h"

namespace game::legacy {

const std::vector<Ref<UIScreen>>& UIScreenController::Screens() {
  // An empty result is not remembered; the next call searches again.
  if (screens.empty()) screens = object->GetAllBelow<UIScreen>(true);
  return screens;
}

void UIScreenController::OnStarted() {
  for (const Ref<UIScreen>& screen : Screens())
    if (!screen->Get<GameStateVisibility>() && !screen->Get<GameStateInvisibility>()) screen->Hide();
}

}  // namespace game::legacy

#include "game/ui/ExitGameConfirmationPopup.h"

#include <utility>

#include "engine/device/Application.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"

namespace game {

void ExitGameConfirmationPopup::Describe(Fields& fields) {
  fields(NAMED(m_confirmButton))(NAMED(m_closeButton));
  UIPopup::Describe(fields);
}

void ExitGameConfirmationPopup::OnGetFocus() {
  m_confirmButton->clicked.Add(&Application::Quit);
  m_closeButton->clicked.Add(this, &ExitGameConfirmationPopup::Close);
  Ptr<GameSessionService> match;  // nobody is eaten while he thinks about it
  if (!ServiceLocator::TryGetSceneService(match) || !match->HasGameStarted || match->HasGameEnded || match->GameIsPaused) return;
  match->PauseGame(true);
  m_pausedMatch = match;
}

void ExitGameConfirmationPopup::OnLoseFocus() {
  m_confirmButton->clicked.Clear();
  m_closeButton->clicked.Clear();
  if (const Ref<GameSessionService> match = std::exchange(m_pausedMatch, {}); match && !match->HasGameEnded) match->PauseGame(false);
}

}  // namespace game

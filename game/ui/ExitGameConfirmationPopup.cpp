/*
 * Asks the player whether to quit and holds a running match while the question has the focus. The
 * message is chosen before the opening animation; the buttons and the pause live from OnGetFocus
 * to OnLoseFocus.
 */
#include "game/ui/ExitGameConfirmationPopup.h"

#include <utility>

#include "engine/device/Application.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/match/MatchBooking.h"

namespace game {

void ExitGameConfirmationPopup::Describe(Fields& fields) {
  fields(NAMED(m_confirmButton))(NAMED(m_closeButton))(NAMED(m_message));
  UIPopup::Describe(fields);
}

void ExitGameConfirmationPopup::OnOpenPreAnimation() { m_message->Show(MatchBooking::WhatQuittingMeans()); }

void ExitGameConfirmationPopup::OnGetFocus() {
  m_confirmButton->clicked.Add(&Application::Quit);
  m_closeButton->clicked.Add(this, &ExitGameConfirmationPopup::Close);
  Ptr<GameSessionService> match;  // nobody is eaten while he thinks about it
  // Outside a match, or after its end, there is nothing to pause, and m_pausedMatch stays empty.
  if (!ServiceLocator::TryGetSceneService(match) || match->HasGameEnded) return;
  match->PauseGame(true, *this);
  m_pausedMatch = match;
}

void ExitGameConfirmationPopup::OnLoseFocus() {
  m_confirmButton->clicked.Clear();
  m_closeButton->clicked.Clear();
  // The exchange empties the member, so a second loss of focus can't lift the pause twice.
  if (const Ref<GameSessionService> match = std::exchange(m_pausedMatch, {}); match && !match->HasGameEnded) match->PauseGame(false, *this);
}

}  // namespace game

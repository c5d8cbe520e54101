/*
 * Keeps the current and the previous screen and tells listeners of a change. Both are stored
 * before the events are raised, so a listener already reads the new state.
 */
#include "game/system/GameStateController.h"

namespace game {

GameStateController::Changed& GameStateController::onGameStateChanged() {
  static PerRun<Changed> s_event;
  return *s_event;
}

void GameStateController::SetCurrentState(GameStateLegacy value) {
  // Setting the same state again raises nothing and keeps the previous state;
  // TriggerGameStateChange is there to repeat the news.
  if (value == m_currentState) return;
  // Set on leaving Gameplay for any other state, and not cleared by later changes.
  if (m_currentState == GameStateLegacy::Gameplay) m_didComeFromGamePlayState = true;
  m_previousState = m_currentState;
  m_currentState = value;
  TriggerGameStateChange();
}

void GameStateController::SetState(GameStateLegacy state) {
  if (const Ref<GameStateController> controller = Instance()) controller->SetCurrentState(state);
}

void GameStateController::TriggerGameStateChange() {
  OnGameStateChange.Raise();
  onGameStateChanged().Raise(this, m_previousState);
}

bool GameStateController::IsFooterVisible() const {
  switch (m_currentState) {
    case GameStateLegacy::Home:
    case GameStateLegacy::CharactersPopup:
    case GameStateLegacy::UpgradablePowerupsPopup:
    case GameStateLegacy::WorldsShop:
    case GameStateLegacy::Store:
    case GameStateLegacy::DioramaBuilding:
    case GameStateLegacy::DailyCalendar:
    case GameStateLegacy::Map4XMap:
      return true;
    default:
      return false;
  }
}

}  // namespace game

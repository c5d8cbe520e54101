/*
 * Keeps the pause state of a match, tells listeners when it is set, and takes the match's length
 * from the game mode.
 */
#include "game/match/GameSessionService.h"

#include "game/core/Signals.h"
#include "game/match/GameModeManager.h"

namespace game {

GameSessionService::GameSessionService(Ptr<SignalService> signalService) : m_signalService(std::move(signalService)) {
  m_signalService->ObserveSignal<HoleKilledSignal>(this, &GameSessionService::OnHoleKilled);
}

void GameSessionService::Dispose() { m_signalService->RemoveSignalObserver<HoleKilledSignal>(this, &GameSessionService::OnHoleKilled); }

int GameSessionService::GameDurationInSeconds() const { return GameModeManager::Instance()->GetGameModeDuration(); }

// The flag changes before the event goes out, so listeners that read GameIsPaused already find the
// new value.
void GameSessionService::PauseGame(bool pause) {
  GameIsPaused = pause;
  OnGamePaused.Raise(pause);
}

void GameSessionService::OnHoleKilled(const HoleKilledSignal&) {}

}  // namespace game

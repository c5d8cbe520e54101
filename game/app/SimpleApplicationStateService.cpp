/*
 * Leads the application into a match. TryStartGame raises a flag and starts a coroutine, which
 * sets Loading, clears the screens, chooses a map and waits for its scene. The state Game is not
 * set on that path: it follows from the game state service, whose changes are heard from
 * construction until Dispose.
 */
#include "game/app/SimpleApplicationStateService.h"

#include "game/app/GameData.h"
#include "game/app/PlayerData.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/ui/UIService.h"

namespace game {

SimpleApplicationStateService::SimpleApplicationStateService(Ptr<SimpleGameStateService> gameState, Ptr<UIService> ui,
                                                             Ptr<SceneLoaderService> sceneLoader)
    : m_gameStateService(std::move(gameState)), m_uiService(std::move(ui)), m_sceneLoaderService(std::move(sceneLoader)) {
  m_gameStateService->OnStateChanged.Add(this, &SimpleApplicationStateService::OnGameStateChanged);
}

void SimpleApplicationStateService::Dispose() { m_gameStateService->OnStateChanged.RemoveAll(this); }

// Exited changes nothing here, so the last application state stands until someone sets another.
void SimpleApplicationStateService::OnGameStateChanged(GameState, GameState now) {
  if (now != GameState::Exited) SetState(ApplicationState::Game);
}

bool SimpleApplicationStateService::TryStartGame() {
  if (m_startingGame) {
    LogChannels::Debug.LogDebug("[SimpleApplicationStateService] TryStartGame: Already starting a game, ignoring duplicate call");
    return false;
  }
  // Raised before the coroutine starts: if that ended at once, its Clear would already have run,
  // and a flag raised afterwards would block every later call.
  m_startingGame = true;
  ShowTransitionAndStartGame();
  return true;
}

void SimpleApplicationStateService::ShowTransitionAndStartGame() { Start(StartGameAfterTransition()); }

SceneAssetReference SimpleApplicationStateService::PrepareMap() {
  if (const Ptr<LevelsService> levels = GameData::LevelsService()) levels->UpdateCurrentStage();
  MapManager& maps = *MapManager::Instance();
  maps.PrepareMapForCurrentGameMode();
  maps.PrepareSpecialMapIfNeeded();
  maps.ToReset = false;
  // The id and the scene are read from CurrentMap below, so a map is made ready here if the steps
  // above left none.
  if (!maps.CurrentMap) maps.PrepareNextMap();
  PlayerData& player = *PlayerData::Instance();
  player.LastMap = maps.CurrentMap->MapId();
  player.NextForcedMap.clear();
  player.SaveData();
  return maps.CurrentMap->m_sceneAssetReference;
}

Task<> SimpleApplicationStateService::StartGameAfterTransition() {
  struct Clear {  // however it ends: the player can try again
    bool& flag;
    ~Clear() { flag = false; }
  } clear{m_startingGame};
  LogChannels::Debug.LogTimedDebug("[SimpleApplicationStateService] StartGameAfterTransition");
  SetState(ApplicationState::Loading);
  m_uiService->ClearAllScreens();
  co_await m_sceneLoaderService->LoadGameScene(PrepareMap());
}

}  // namespace game

#pragma once
#include "game/app/SceneLoaderService.h"
#include "game/app/SimpleGameStateService.h"

namespace game {

class UIService;

enum class ApplicationState { Preload, Loading, Home, Game };

// Tells whether the player is at home or in a match, and starts every match.
class SimpleApplicationStateService : public SimpleStateServiceBase<ApplicationState> {
public:
  SimpleApplicationStateService(Ptr<SimpleGameStateService>, Ptr<UIService>, Ptr<SceneLoaderService>);
  void Dispose() override;
  bool TryStartGame();                // false: refused, or something is asked first
  Task<> StartGameAfterTransition();  // for who has covered the screen already

private:
  void ShowTransitionAndStartGame();
  SceneAssetReference PrepareMap();  // of the next match
  void OnGameStateChanged(GameState previous, GameState now);
  Ptr<SimpleGameStateService> m_gameStateService;
  Ptr<UIService> m_uiService;
  Ptr<SceneLoaderService> m_sceneLoaderService;
  bool m_startingGame = false;
};

}  // namespace game

#pragma once
#include "game/system/AddressablesService.h"
#include "game/system/SimpleGameStateService.h"

namespace game {

class GameStateController;
class InventoryHistoryService;
class SceneLoaderService;
class UIService;
enum class GameStateLegacy;
struct IUITransitionService;

enum class ApplicationState { Preload, Loading, Home, Game };

// Tells whether the player is at home or in a match, and starts every match.
class SimpleApplicationStateService : public SimpleStateServiceBase<ApplicationState> {
public:
  SimpleApplicationStateService(Ptr<SimpleGameStateService>, Ptr<UIService>, Ptr<IUITransitionService>, Ptr<InventoryHistoryService>,
                                Ptr<SceneLoaderService>);
  void Dispose() override;
  bool TryStartGame();  // false: refused, or something is asked first
  bool IsStartingGame() const { return m_startingGame; }
  Task<> StartGameAfterTransition();  // asks nothing; when there is no match it goes home, and throws when that isn't there either

private:
  static bool IsSpecialMatch();  // which costs nothing
  bool TryPayForLevel();
  void ShowTransitionAndStartGame();
  Task<bool> LoadOrGoHome(SceneAssetReference);  // false: it is home
  void ForgetLastMatch();
  SceneAssetReference PrepareMap();  // of the next match
  void OnGameStateChanged(GameState previous, GameState now);
  void OnLegacyStateChanged(Ref<GameStateController>, GameStateLegacy previous);
  Ptr<SimpleGameStateService> m_gameStateService;
  Ptr<UIService> m_uiService;
  Ptr<IUITransitionService> m_uiTransitionService;
  Ptr<InventoryHistoryService> m_inventoryHistoryService;
  Ptr<SceneLoaderService> m_sceneLoaderService;
  bool m_startingGame = false;
};

}  // namespace game

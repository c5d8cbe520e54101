#pragma once
#include <functional>

#include "game/system/AddressablesService.h"
#include "game/system/ApplicationStateService.h"
#include "game/system/SimpleGameStateService.h"

namespace game {

class GameModeParameters;
class GameStateController;
class InventoryHistoryService;
class MapParameters;
class SceneLoaderService;
class UIService;
enum class GameStateLegacy;
struct IUITransitionService;

// What is to be played. It counts once the match begins: until then, the next level stays what is next.
struct MatchRequest {
  Ref<GameModeParameters> Mode;  // none: as it is, which means a level
  bool WasTriggeredFromHub = false;
  Ref<MapParameters> SpecialMap;        // none: where the mode is played
  std::function<void()> GiveBackPrice;  // it begins neither now nor later
  bool StartsBigger = false;
};

// Tells whether the player is at home or in a match, and starts every match.
class SimpleApplicationStateService : public ApplicationStateService {
public:
  SimpleApplicationStateService(Ptr<SimpleGameStateService>, Ptr<UIService>, Ptr<IUITransitionService>, Ptr<InventoryHistoryService>,
                                Ptr<SceneLoaderService>);
  void Dispose() override;
  bool TryStartGame(MatchRequest = {});  // false: refused, or something is asked first
  bool IsStartingGame() const { return m_startingGame; }
  bool IsEnergyPaid() const { return m_isEnergyPaid; }  // for the match that starts or runs
  bool IsTicketPaid() const { return bool(m_giveBackPrice); }
  static void GiveBackAfterKill();    // at the game's start: the price of a match that never began
  Task<> StartGameAfterTransition();  // asks nothing; when there is no match it goes home, and throws when that isn't there either

private:
  static bool IsFree(const MatchRequest&);
  bool HasEnergyFor(MatchRequest);
  void MakeNext(const MatchRequest&);
  void GiveBack();  // what the match that can't be loaded has cost, and its mode
  void ShowTransitionAndStartGame();
  Task<bool> LoadOrGoHome();  // false: it is home
  void ForgetLastMatch();
  SceneAssetReference PrepareMap();  // of the next match
  void OnGameStateChanged(GameState previous, GameState now);
  void OnLegacyStateChanged(Ref<GameStateController>, GameStateLegacy previous);
  Ptr<SimpleGameStateService> m_gameStateService;
  Ptr<UIService> m_uiService;
  Ptr<IUITransitionService> m_uiTransitionService;
  Ptr<InventoryHistoryService> m_inventoryHistoryService;
  Ptr<SceneLoaderService> m_sceneLoaderService;
  bool m_startingGame = false, m_isEnergyPaid = false;
  std::function<void()> m_giveBackPrice;
};

}  // namespace game

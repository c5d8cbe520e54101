#pragma once
#include "game/core/Singleton.h"

namespace game {

enum class GameStateLegacy {
  Home = 0,
  HoleBelly = 1,
  HoleBellyV2 = 2,
  GameModeTutorial = 3,
  HoleBellyTutorial = 4,
  SpecialOffer = 5,
  SkinSelection = 6,
  Settings = 7,
  GameModeSelection = 8,
  DailyReward = 9,
  Chestroom = 10,
  SpecialOfferV2 = 11,
  Gameplay = 12,
  Preload = 13,
  CharactersPopup = 14,
  NoAdsConsumable = 15,
  RVforSpecialMap = 16,
  RVforSpecialMapV2 = 17,
  EndGame = 18,
  UpgradablePowerupsPopup = 21,
  WorldsShop = 22,
  RVforSpecialMode = 23,
  Store = 24,
  Loading = 25,
  SpecialOfferV3 = 26,
  StarRoad = 27,
  SeasonalEvent = 28,
  DailyMissions = 29,
  HalfTimeSpin = 30,
  StartPopup = 31,
  DioramaBuilding = 32,
  DioramaList = 33,
  Rewards = 36,
  DailyCalendar = 37,
  InGamePowerUpsPause = 38,
  ExtraTimeSelling = 39,
  Map4XMap = 40,
  LevelRewards = 41,
  Map4XOccupationPostGame = 42,
  BuyMoreBoosters = 43,
  ContinueOffer = 44,
  DioramaProgression = 45,
  KeepGoing = 46,
  None = 47
};

// Which screen of the home or of a match is in front. It outlives its scene: the home asks whether the player comes from a match.
class GameStateController : public SingletonMBNotDestroyable<GameStateController> {
public:
  using Changed = Event<Ref<GameStateController>, GameStateLegacy>;
  static Changed& onGameStateChanged();  // with the previous state; after the other one
  Event<> OnGameStateChange;
  GameStateLegacy CurrentState() const { return m_currentState; }
  GameStateLegacy PreviousState() const { return m_previousState; }
  void SetCurrentState(GameStateLegacy);
  static void SetState(GameStateLegacy);  // the same, and silent while there is none
  void TriggerGameStateChange();          // tells again what holds
  bool DidComeFromGamePlayState() const { return m_didComeFromGamePlayState; }
  bool IsFooterNavigating = false;
  bool IsHomeVisible() const { return m_currentState == GameStateLegacy::Home; }
  bool IsFooterVisible() const;

private:
  GameStateLegacy m_currentState = GameStateLegacy::Preload, m_previousState = GameStateLegacy::None;
  bool m_didComeFromGamePlayState = false;
};

}  // namespace game

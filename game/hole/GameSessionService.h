#pragma once
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/GameMode.h"
#include "game/core/Holders.h"
#include "game/core/IService.h"
#include "game/core/OrderedSet.h"
#include "game/core/ResourceType.h"

namespace game {

class CityWater;
class FallingObject;
class FallingObjectBehaviour;
class Hole;
class Map;
class SignalService;
class XPTableData;
struct HoleKilledSignal;

// What all parts of a running match share. The match manager writes it, everybody else reads and listens.
class GameSessionService : public Object, public virtual IService {
public:
  explicit GameSessionService(Ptr<SignalService>);
  void Dispose() override;

  Event<> OnGameStarted;
  Event<> OnGameEnded;         // also when the player is eaten, who may go on: HasGameEnded tells
  Event<int, int> OnGameTick;  // each second: seconds since the start, seconds left
  Event<bool> OnGamePaused;    // at every call of PauseGame: whether the match still waits
  Event<int> OnTimeLeftChanged;
  Event<Vec3, int> OnPersonSank;  // in sight: where his head is, the hole's level
  Event<int> OnTimeAdded;         // seconds that the clock is about to get

  Ref<Hole> CurrentHole;                // the player's
  std::vector<Ref<Hole>> CurrentHoles;  // the player's first, until the end sorts them by rank
  OrderedSet<Ref<FallingObjectBehaviour>> CurrentFallingObjects;
  OrderedSet<Ref<FallingObject>> StaticFallingObjects, SpawnableFallingObjects;  // without what was eaten
  int TotalStaticFallingObjectsPoints = 0;                                       // what was eaten still counts
  Ref<SceneObject> OutOfBoundsDarkOverlay, BottomCollider;                       // none: the map has none
  Ref<game::Map> Map;
  Bounds MapBounds;  // how far holes can go; nothing without a map
  Ref<game::CityWater> CityWater;
  Ref<game::XPTableData> XpTableData;

  game::GameMode GameMode = GameMode::Unknown;  // an event match reads as Timer
  bool HasGameStarted = false, HasGameEnded = false;
  int GameTimeLeft = 0;  // seconds; SetGameTimeLeft alone changes it
  int TimeSinceStartOfTheGameInSeconds = 0;
  int HalfTimeNumber = 0;  // breaks that are over
  int ExtraTimeNumber = 0;
  int TotalBotsSpawned = 0;
  int CoinsCollected = 0, GemsCollected = 0;
  bool BotsProgressBarShown = false;

  bool IsGameStopped() const { return HasGameEnded || (GameMode == GameMode::Timer && GameTimeLeft <= 0); }
  int GameDurationInSeconds() const;
  void SetGameTimeLeft(int seconds);                       // never below 0
  void PauseGame(bool pause) { PauseGame(pause, *this); }  // for the match itself
  void PauseGame(bool pause, Object& holder);              // each ends his own pause alone
  bool GameIsPaused() const { return m_pauses.IsHeld(); }  // holes, rivals and the clock stand still; what falls goes on falling
  void FireGameStartedEvent() { OnGameStarted.Raise(); }
  void FireGameEndedEvent() { OnGameEnded.Raise(); }
  void FireGameTickEvent(int secondsElapsed, int secondsLeft) { OnGameTick.Raise(secondsElapsed, secondsLeft); }
  std::vector<ResourceData> GetPendingRewards() const;  // what the player loses by not finishing: coins, gems, the level's rewards
  std::pair<Ref<Hole>, Ref<Hole>> GetHoleReferencesFromIds(int killerHoleId, int victimHoleId) const;

private:
  void OnHoleKilled(const HoleKilledSignal&);  // what the victim was eating falls on into the killer
  Ptr<SignalService> m_signalService;
  Holders m_pauses;
};

}  // namespace game

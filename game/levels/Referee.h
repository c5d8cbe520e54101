#pragma once
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/GameMode.h"

namespace game {
using namespace engine;

class FallingObject;
class FallingObjectBehaviour;
class GameSessionService;
class Hole;

// The running match, as the rooms below it know it: holes and things tell it what happens, and anybody may ask. BaseGameManager runs it.
class Referee : public Component {
public:
  static Ref<Referee> Instance();                  // of the current match
  static Event<int, FallingObject&>& OnCollect();  // a hole's id, what it has eaten
  static Event<Hole&>& OnLocalPlayerSetup();       // the player's hole is there

  Event<> MapRotated, OnPlayerKilledHole, OnHoleKilledPlayer, OnTimeout, OnPlayedAddedExtraTime, PlayerCanShowWinVFX;

  bool _spawnInfiniteMovableElements = true;
  bool HasSpawnableObjects = false, PlayerGiveUp = false;
  bool DoesTownReturn = true;  // half a minute after it was eaten
  int DeathCount = 0;          // the player's
  int SpawnGroupIndex = -1;

  virtual GameSessionService& Session() const = 0;
  virtual Ref<Hole> CurrentHole() const = 0;  // the player's
  virtual float GoalPercentage() const { return 0; }

  // ---- What holes eat. Every object tells when it comes and goes.
  virtual void RegisterFallingObject(FallingObject&) = 0;
  virtual void UnregisterFallingObject(FallingObject&) = 0;
  virtual void ReturnFallingObject(FallingObject&) = 0;                  // it was eaten, and stands in its place again
  virtual void ProcessCapture(FallingObjectBehaviour&, int holeId) = 0;  // -1: nobody's
  virtual void ProcessKill(int killerHoleId, int victimHoleId) = 0;
  virtual void HideAndCountObjectsOfSize(int size) = 0;                        // all up to that size
  virtual bool TryGetValidEat100FallingObject(Ref<FallingObject>&) const = 0;  // one that counts for the whole map

  virtual void GameEnd(EndGameResult) = 0;
  void OnCreated() override;
};

}  // namespace game

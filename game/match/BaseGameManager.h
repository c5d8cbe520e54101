#pragma once
#include <functional>
#include <map>

#include "engine/base/Json.h"
#include "engine/base/Routine.h"
#include "engine/physics/PhysicsMaterial.h"
#include "game/core/OrderedSet.h"
#include "game/match/EndGameResourceRewardController.h"
#include "game/match/GameSessionService.h"

namespace game {

class CameraSettings;
class EndOfLevelMechanicService;
class MapParameters;
class SignalService;
class UIService;

// Runs one match, from its creation with the mode's template to its end; the referee between holes and what they eat.
class BaseGameManager : public Component {
public:
  static Ref<BaseGameManager> Instance();          // of the current match
  static Event<int, FallingObject&>& OnCollect();  // hole id, what it has eaten
  static Event<Hole&>& OnLocalPlayerSetup();
  static std::string GetRandomTips(bool cacheTip);  // a text's key

  Event<> MapRotated, OnPlayerKilledHole, OnHoleKilledPlayer, OnTimeout, OnPlayedAddedExtraTime, PlayerCanShowWinVFX;

  bool _spawnInfiniteMovableElements = true;
  int Reward = 0;  // coins for the rank in this match
  int AccumulatedExtraTime = 0;
  bool IsMapSceneLoaded = false, IsLoadingComplete = false, IsInPregame = false;
  bool TimerIsPaused = false;
  int KillCount = 0, DeathCount = 0, ObjectsEaten = 0;  // the player's
  int SpawnGroupIndex = -1;
  float MapRotationDegree = 0;
  Ref<MapParameters> CurrentMapParameters;
  bool HasSpawnableObjects = false, PlayerGiveUp = false;

  Ref<Map> CurrentMap() const { return m_CurrentMap; }
  GameSessionService& Session() const { return *m_gameSessionService; }
  Ref<Hole> CurrentHole() const { return m_gameSessionService->CurrentHole; }
  Ref<Hole> GetHole(int holeId) const;  // none: no hole has that id

  virtual Ref<game::CameraSettings> CameraSettings() const { return m_defaultCameraSettings; }
  virtual const std::vector<int>& EndGameResourceRewardTable() const = 0;
  virtual float GoalPercentage() const { return 0; }

  // ---- Before the match
  void OnPlayerSpawned(int spawnGroupIndex);
  void SetPlayerLevel(Hole&);

  // ---- What holes eat. Every object tells when it comes and goes.
  virtual void RegisterFallingObject(FallingObject&);
  virtual void UnregisterFallingObject(FallingObject&);
  virtual void ProcessCapture(FallingObjectBehaviour&, int holeId);
  virtual void ProcessKill(int killerHoleId, int victimHoleId);
  virtual std::pair<int, int> CalculatePointsGivenOnCapture(const FallingObject&) const;  // experience, points
  virtual std::pair<int, int> CalculatePointsGivenOnKill(const Hole& victim) const;
  virtual void ApplyPointsAndXpToHole(Hole&, int pointsToGive, int xpToGive, bool capOneLevelUp);
  void HideAndCountObjectsOfSize(int size);
  void DisableAllBots();
  bool TryGetValidEat100FallingObject(Ref<FallingObject>&) const;
  bool SortHoles(std::vector<Ref<Hole>>&,
                 const std::function<bool(const Hole&, const Hole&)>& isBefore = {}) const;  // true: nobody has scored

  // ---- The camera
  virtual void InitializeCamera();
  virtual void ConfigureCameraForLevel(int holeLevel, bool instant);

  // ---- The clock
  void PauseTimer() { TimerIsPaused = true; }
  void ResumeTimer() { TimerIsPaused = false; }
  void PauseAllBots();
  virtual bool IsHalfTimeEnabled() const;
  void HalfTimeDone();
  bool CanShowExtraTime() const;
  virtual bool IsTimeBasedMode() const { return false; }
  virtual void DEBUG_SetTimeLeft(int seconds) { Session().GameTimeLeft = seconds; }
  virtual void DEBUG_KillPlayer();

  // ---- The end
  virtual void GameEnd(EndGameResult);
  void ExitGameWithoutResult();
  virtual int GetResourceRewardByRank(int rank) const;
  virtual void HandleGameEndReward(int rank);
  virtual Json GetAdditionalScores() const;

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

protected:
  virtual Task<bool> GamePreInit();  // false: there will be no match
  virtual void GameInit();
  virtual void OnMapSceneLoaded();
  virtual void OnLoadingComplete();
  virtual void RotateMap(float degree, bool fixedRotation);
  virtual void GameStart();
  virtual void OnStartPregame();
  virtual Ref<MapParameters> ResolveCurrentMap() const;
  virtual void OnFallingObjectRegistered(FallingObjectBehaviour&) = 0;
  virtual void OnHoleLevelUp(int level) = 0;
  void LocalPlayerSetup(Hole&, Vec3 spawnPoint);
  void UpdateRanking(std::vector<Ref<Hole>>& holes);
  void BaseGameEnd(EndGameResult);

  struct References {
    Ref<SceneObject> hole;  // template
    Ref<PhysicsMaterial> defaultPhysicsMaterial;
    void Describe(Fields& fields) { fields(NAMED(hole))(NAMED(defaultPhysicsMaterial)); }
  } references;
  Ref<game::CameraSettings> m_defaultCameraSettings;
  Ref<XPTableData> m_XPTableData;
  Ref<EndGameRewardControllerWrapper> endGameRewardController;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<SignalService> m_signalService;
  std::map<int, Ref<Hole>> _currentHoleDictionary;
  int m_EatFalingObjectsByPlayer = 0, m_FullFallingObjectsAmount = 0;
  Ref<Map> m_CurrentMap;

private:
  Task<> Run();
  void LoadGame();
  Task<> StartPreGameAsync();
  Routine PregameRoutine();
  void DisableEventObjects();
  bool m_hidingAndCountingFallingObjects = false;
};

}  // namespace game

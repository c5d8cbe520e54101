#pragma once
#include <functional>
#include <map>
#include <optional>

#include "engine/base/Routine.h"
#include "engine/physics/PhysicsMaterial.h"
#include "game/core/GameMode.h"
#include "game/hole/GameSessionService.h"
#include "game/levels/Referee.h"
#include "game/match/EndGameResourceRewardController.h"
#include "game/match/MatchEnd.h"
#include "game/match/StartingPlace.h"

namespace game {

class BaseGameHud;
class CameraSettings;
class EndGameResourceRewardController;
class EndGameRewardControllerWrapper;
struct IEndofLevelMechanicHandler;
class Map;
class MapParameters;
class SkinParameters;
class XPTableData;
enum class CustomPerformanceTrackingType;
enum class PerformanceLocation;

// Runs one match, from its creation with the mode's template to its end; the referee between holes and what they eat.
class BaseGameManager : public Referee {
public:
  static Ref<BaseGameManager> Instance();           // of the current match
  static std::string GetRandomTips(bool cacheTip);  // a text's key; a cached one comes again next time
  static bool IsCalled();                           // the player wants to begin
  static void TrackFunnel(const char* step);        // with the level's number in it

  int Reward = 0;                // coins for the rank in this match
  std::optional<bool> CanBegin;  // once it is known; false: its map lacks what it needs
  bool IsMapSceneLoaded = false, IsLoadingComplete = false, IsInPregame = false;
  int KillCount = 0, ObjectsEaten = 0;  // the player's
  float MapRotationDegree = 0;
  Ref<MapParameters> CurrentMapParameters;

  Ref<Map> CurrentMap() const { return m_CurrentMap; }
  GameSessionService& Session() const override { return *m_gameSessionService; }
  Ref<Hole> CurrentHole() const override { return m_gameSessionService->CurrentHole; }
  Ref<BaseGameHud> Hud() const;         // none: the match has none
  Ref<Hole> GetHole(int holeId) const;  // none: no hole has that id

  virtual Ref<game::CameraSettings> CameraSettings() const { return m_defaultCameraSettings; }
  virtual const std::vector<int>& EndGameResourceRewardTable() const = 0;

  // ---- What holes eat
  void RegisterFallingObject(FallingObject&) override;
  void UnregisterFallingObject(FallingObject&) override;
  void ReturnFallingObject(FallingObject&) override;
  void ProcessKill(int killerHoleId, int victimHoleId) override;
  virtual int CalculatePointsGivenOnCapture(const FallingObject&) const;  // points and experience alike
  virtual int CalculatePointsGivenOnKill(const Hole& victim) const;
  void ApplyPointsAndXpToHole(Hole&, int pointsToGive, int xpToGive, bool capOneLevelUp);
  void HideAndCountObjectsOfSize(int size) override;
  void DisableAllBots();
  bool TryGetValidEat100FallingObject(Ref<FallingObject>&) const override;
  bool SortHoles(std::vector<Ref<Hole>>&) const;  // the best first; true: nobody has scored
  virtual bool IsBetter(const Hole&, const Hole&) const;

  // ---- The camera
  void InitializeCamera();
  virtual void ConfigureCameraForLevel(int holeLevel, bool instant);

  virtual bool IsTimeBasedMode() const { return false; }
  virtual void DEBUG_SetTimeLeft(int seconds) { Session().SetGameTimeLeft(seconds); }
  void DEBUG_KillPlayer();
  virtual void DEBUG_Win();

  // ---- The end
  void GameEnd(EndGameResult) final;              // once: whoever hears of the end can't end it again
  Task<> EndAfter(float seconds, EndGameResult);  // and not before the player has answered whether he leaves
  void ExitGameWithoutResult();
  virtual int GetResourceRewardByRank(int rank) const;
  OrderedMap<std::string, int> GetAdditionalScores() const;

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

protected:
  static constexpr float WinDelay = 1.5f, DeathDelay = 1.2f;  // what has happened is seen before the result
  virtual Task<bool> GamePreInit();                           // false: there will be no match
  virtual void GameInit();
  void TrackSpecialMode(PerformanceLocation);
  virtual void OnMapSceneLoaded();
  virtual void OnLoadingComplete();
  virtual void RotateMap(float degree, bool fixedRotation);
  virtual void GameStart();
  // HasGameEnded is set already. Each kind of match calls this one, then shows its result: nothing else leads home.
  virtual void End(EndGameResult) = 0;
  virtual void OnFallingObjectRegistered(FallingObjectBehaviour&) = 0;
  virtual void OnHoleLevelUp(int level) = 0;
  void LetHolesMove();
  void LocalPlayerSetup(Hole&, Vec3 spawnPoint);
  static std::vector<Ref<SkinParameters>> GetBotsSkins();  // shuffled, without the player's
  PlayerSpawnData SpawnPlayerAnywhere();
  void OnPlayerSpawned(int spawnGroupIndex);
  void AddBot(Hole&, const std::vector<Ref<SkinParameters>>& looks, int level);  // it has its id, its place and its mind already
  void UpdateRanking();                                                          // crown and places
  int TellCapture(FallingObjectBehaviour&, int holeId);                          // to all who listen; what it is worth
  void CollectCurrencies(const FallingObject&);
  void CountElapsedSecond();
  Routine WaitForBoostersBuyMoreFinishes();
  void PauseAllBots();  // they forget whom they chase
  void TrackPerformance(CustomPerformanceTrackingType, const char* scenario) const;
  bool IsDecided() const { return m_isDecided; }  // its end is on the way, and nothing changes it any more
  const EndGameResourceRewardController& Rewards() const;
  IEndofLevelMechanicHandler& EndOfLevel() const;

  struct References {
    Ref<SceneObject> hole;  // template
    Ref<PhysicsMaterial> defaultPhysicsMaterial;
    void Describe(Fields&);
  } references;
  Ref<game::CameraSettings> m_defaultCameraSettings;
  Ref<XPTableData> m_XPTableData;
  Ref<EndGameRewardControllerWrapper> endGameRewardController;
  Ptr<GameSessionService> m_gameSessionService;
  Ref<Map> m_CurrentMap;
  MatchEnd m_end{*this};

private:
  Task<> Run();
  void LoadGame();
  Routine PregameRoutine();
  void SetPlayerLevel(Hole&);
  void Introduce(Hole&) const;
  Ptr<IEndofLevelMechanicHandler> m_endOfLevel;
  bool m_isDecided = false;
};

}  // namespace game

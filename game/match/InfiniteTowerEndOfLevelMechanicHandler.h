#pragma once
#include <optional>

#include "engine/motion/Tween.h"
#include "engine/scene/Asset.h"
#include "game/levels/LevelsService.h"
#include "game/match/BaseEndOfLevelMechanicHandler.h"

namespace game {

class InfiniteTower;

class InfiniteTowerEOLMConfig : public Asset {
public:
  AssetReference m_infiniteTowerCityAssetRef, m_infiniteTowerSciFiAssetRef;  // by the map's atmosphere
  bool m_cameraShake = false;
  float m_cameraShakeStrength = 1;
  int m_cameraShakeVibrato = 10;
  Vec3 m_cameraDistance{110, 100, 40};  // distance, height and field of view above level 20
  float m_intendedSpawnDistanceFromPlayer = 100;
  AssetReference m_hintLineAssetRef;
  int m_eatTicksNeededToLevelUp = 3;  // a tick is a floor
  int m_minTicksToFinishLevel = 15;
  int m_playerLevelRequiredToEatTower = 15;
  int m_eatSoundDelay = 200;  // milliseconds
  int m_levelsPerTick = 5;
  Ref<SceneObject> m_hintBalloonView;  // template
  int m_minHoleLevel = 1, m_maxHoleLevel = 80;
  float m_minHoleSize = 2, m_maxHoleSize = 240;
  int m_maxHoleLevelSkinScaleY = 80;
  void Describe(Fields&) override;
};

// Once the goals are done, a tower comes that a hole can eat for long, and grow beyond all measure.
class InfiniteTowerEndOfLevelMechanicHandler : public BaseEndOfLevelMechanicHandler {
public:
  InfiniteTowerEndOfLevelMechanicHandler(Ref<InfiniteTowerEOLMConfig>, std::string mapId);
  std::string TitleId() const override { return "TXT_EAT_THE_TOWER"; }
  bool IsHalfTimeAllowed() const override { return !m_infiniteTowerEaten; }
  void OnGameStarted() override;
  void OnStageCompleted() override;
  void TrackAnalytics(Json& properties, EndGameResult) override;
  void ConfigureCameraForLevel(int holeLevel, bool instant) override;
  void Dispose() override;
  int RequiredLevel() const;       // of the hole that eats it
  bool CanShowHintBalloon = true;  // cleared by whoever guides to the tower in another way

protected:
  void OnEndOfLevelMechanicAnimationFinished() override;

private:
  Task<> SpawnInfiniteTower(Token);
  AssetReference& DetermineInfiniteTowerAssetRef();
  Vec3 FindInfiniteTowerSpawnPosition() const;
  static void ClearArea(Vec3 place);
  Task<> GuideToTheTower(Token);              // a line on the ground, and a balloon while the hole is too small
  bool RequiresLevel10InfiniteTower() const;  // the first level may ask for less
  int GetLevelsPerTick() const;
  void OnTowerStartsFalling();
  void OnFloorEaten();
  void OnTopEaten();
  void SetLevelLite(int level);
  Task<> PlaySwallowSounds(Token);
  void OnForceFinish();
  void OnGameEnded();

  Ref<InfiniteTowerEOLMConfig> m_localConfig;
  std::string m_mapId;
  bool m_infiniteTowerEaten = false, m_endOfLevelAnimationFinished = false;
  Ref<InfiniteTower> m_spawnedInfiniteTower;
  Ref<SceneObject> m_hintLine;
  Ptr<Tween> m_cameraShakeTween;
  int m_eatTicks = 0, m_totalEatTicks = 0;
  CancelSource m_swallowSoundCTS, m_spawnInfiniteTowerCTS;
};

}  // namespace game

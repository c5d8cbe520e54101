#pragma once
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"
#include "game/levels/EndOfLevelType.h"

namespace game {
using namespace engine;

class MapParameters;
struct IReward;
enum class LevelDifficulty;

class StageRewardData : public Asset {
public:
  std::vector<Ptr<IReward>> m_rewards;
  const std::vector<Ptr<IReward>>& Rewards() const { return m_rewards; }
  void Describe(Fields&) override;
};

enum class HintType { CollectItems, EatEverything, Eat100Percent, LootCurrency };

class HintBalloonData : public Asset {
public:
  HintType _type = HintType::CollectItems;
  std::string _text;
  void Describe(Fields&) override;
};

// How the match's camera sees the hole; the curves run from level 1 at 0 to level 20 at 1.
class CameraSettings : public Asset {
public:
  float m_initialDistance = 15, m_initialHeight = 13, m_initialFOV = 60;
  Curve m_distanceCurve, m_heightCurve, m_fovCurve;
  float m_angle = 45;  // the camera's heading
  void Describe(Fields&) override;
};

class StageCameraSettings : public Asset {  // by the hole's mode
public:
  Ref<CameraSettings> m_defaultSettings, m_frenzyModeSettings, m_chaseModeSettings;
  void Describe(Fields&) override;
};

// What a level is made of, apart from its goals: map, time, rivals, rewards. Several levels may share one.
class StageData : public Asset {
public:
  game::LevelDifficulty levelDifficulty{};
  Ref<MapParameters> _mapParameters;
  Ref<StageRewardData> _rewardData;
  int _gameDuration = 180;  // seconds
  int _numberOfBreaks = 2;
  float m_eatEverythingTolerance = 0;  // percent of the map that need not be eaten
  int _holeStartSize = 1, _holeMaxLevel = 20;
  bool _enableRandomSpawn = true;
  int _spawnPointGroupIndex = -1, _spawnPointPositionIndex = -1;  // -1: none
  bool _overrideXpTable = false;
  std::vector<int> _xpTable{0, 10, 17, 24, 31, 38, 45, 52, 59, 66, 73, 80, 87, 94, 101, 108, 115, 122, 129, 136, -1, -1};
  bool _fixMissingCollectedObjects = false, _fallingObjectsStackPhysics = false, _linearMagnetCurve = false;
  bool _enableRandomRotation = true;
  float _mapRotation = -1;  // degrees; -1: none
  bool m_restrictedFallingObjects = false;
  bool _enableBots = true, m_spawnBotsInADifferentGroup = false, m_botsRespawnForbidden = false;
  float m_botXPGivenModifier = 1;
  int m_botLevelCap = 0;  // 0: none
  bool _setBotCountToDefault = true;
  int _botCount = 5;
  bool _setBiggerBotCountToDefault = true;
  int _biggerBotCount = 0;
  Ref<HintBalloonData> _hintBalloonData;
  Ref<StageCameraSettings> _cameraSettings;
  Ref<SceneObject> _tutorialSequence;  // template
  EndOfLevelType m_endOfLevelType = EndOfLevelType::None;

  bool HasTutorial() const { return bool(_tutorialSequence); }
  void Describe(Fields&) override;
};

}  // namespace game

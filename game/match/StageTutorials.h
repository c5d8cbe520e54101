#pragma once
#include "engine/motion/Tween.h"
#include "game/match/TutorialSequence.h"
#include "game/match/TutorialService.h"

namespace game {

class FallingObjectBehaviour;
class InfiniteTower;

// The first level: the hole follows the finger, eats what is small, and there are goals.
class StageTutorial_FTUE1 : public TutorialSequence {
public:
  std::string Id() const override { return "FTUEStage1"; }
  void OnStarted() override;
  void Describe(Fields&) override;

protected:
  Task<> ExecutePreGameAsync(Token) override;
  Task<> ExecuteAsync(Token) override;
  void EndInternal() override;

private:
  Ref<HintBalloonView> m_moveHintBalloon, m_eatHintBalloon, m_missionsHintBalloon;
  Ref<SceneObject> m_hand;             // shows a joystick until the real one is there
  Ref<Tutorial3DDarkArea> m_darkArea;  // none: the map has none
  float m_minimumMoveDistance = 0;
  int m_amountOfItemsToEat = 5;
  float m_moveBalloonDelay = 0.25f, m_eatBalloonDelay = 0.25f, m_missionsBalloonDelay = 1, m_missionsBalloonMinDuration = 1;
};

// The second one: whoever eats grows.
class StageTutorial_FTUE2 : public TutorialSequence {
public:
  std::string Id() const override { return "FTUEStage2"; }
  void Describe(Fields&) override;

protected:
  Task<> ExecutePreGameAsync(Token) override;
  Task<> ExecuteAsync(Token) override;
  void EndInternal() override;

private:
  Ref<HintBalloonView> m_hintBalloon;
  int m_amountOfLevelUps = 1;
  float m_initialDelay = 0.25f;
};

// A longer one: a park to clear within a fence, then a building that is still too big, and perhaps a tower without end.
class StageTutorial_SmallCity1 : public TutorialSequence {
public:
  static constexpr float CameraShakeDuration = 60;
  static constexpr const char* FakeHoleName = "FakeHole";
  struct TutorialId {
    static constexpr const char *DarkArea = "DarkArea", *BigArrow = "BigArrow", *SizeRequirement = "SizeRequirement",
                                *LeftTowerId = "LeftTower", *RightTowerId = "RightTower", *FakeInfiniteTower = "FakeInfiniteTower",
                                *MapId = "Map", *NoWayBackWall = "NoWayBackWall", *Park = "Park";
  };
  std::string Id() const override { return "SmallCityStage1"; }
  int ParkRemainingObjects() const { return m_park ? int(m_park->Children().size()) : 0; }
  void OnStarted() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

protected:
  Task<> ExecutePreGameAsync(Token) override;
  Task<> ExecuteAsync(Token) override;
  void EndInternal() override;

private:
  struct Tower {
    Ref<Transform> transform;
    Ref<FallingObjectBehaviour> behaviour;
  };
  Tower FindTower(const std::string& id, const char* what);
  void OnTowerEaten(const Tower& other);
  void OnFakeEat(), OnFakeTowerStartsFalling(), OnGameEnded();
  void ShowHud(bool show);
  void StopShaking();
  Task<> ShowGoalsHint(Token);
  Ref<HintBalloonView> m_eatHintBalloon, m_missionsHintBalloon;
  float m_minimumMoveDistance = 0, m_minimumMoveDistanceB = 75, m_missionsBalloonMinDuration = 1;
  int m_amountOfLevelUps = 1, m_amountOfItemsToEat = 40, m_amountOfLevelUpsBigger = 8;  // the last: the size itself
  Vec2 m_hintBallonOffset{0};
  bool m_useInfiniteTower = false, m_useCameraShake = false;
  float m_cameraShakeStrength = 1;
  int m_cameraShakeVibrato = 10;
  Tower m_leftTower, m_rightTower;
  Ref<FallingObjectBehaviour> m_lastTowerFallingObjectBehaviour;
  Ref<Tutorial3DDarkArea> m_darkArea;
  Ref<SpriteRenderer> m_BigArrow;
  Ref<SceneObject> m_sizeRequirement, m_noWayBackWall;
  Ref<InfiniteTower> m_fakeInfiniteTower;
  Ref<Transform> m_map, m_park;
  Ptr<Tween> m_cameraShakeTween;
  Vec3 m_cameraShakeStartLocalPosition{0};  // of the map, which is what shakes
};

}  // namespace game

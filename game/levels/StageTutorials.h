#pragma once
#include "game/levels/TutorialSequence.h"

namespace game {

// The first level: the hole follows the finger, eats what is small, and there are goals.
class StageTutorial_FTUE1 : public TutorialSequence {
public:
  std::string Id() const override { return "FTUEStage1"; }
  void Describe(Fields&) override;

protected:
  Task<> ExecutePreGameAsync(Token) override;
  Task<> ExecuteAsync(Token) override;
  void EndInternal() override;

private:
  Ref<HintBalloonView> m_moveHintBalloon, m_eatHintBalloon, m_missionsHintBalloon;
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

}  // namespace game

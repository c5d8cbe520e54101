#pragma once
#include "game/match/BaseEndOfLevelMechanicHandler.h"

namespace game {

// A level that is a treat from its first second: time can't lose it.
class BonusEndOfLevelMechanicHandler : public BaseEndOfLevelMechanicHandler {
public:
  BonusEndOfLevelMechanicHandler() { m_stageCompleted = true; }
  std::string TitleId() const override { return "TXT_BONUS_TITLE"; }
  void OnGameStarted() override { Start(CheckIfMapIsFullyCompleted(m_checkIfMapIsFullyCTS)); }
  void Dispose() override;

protected:
  Task<> ShowKeepGoingScreenWhenPossible(Token) override;
  void OnEndOfLevelMechanicAnimationFinished() override;

private:
  Task<> CheckIfMapIsFullyCompleted(Token);
  CancelSource m_checkIfMapIsFullyCTS;
};

}  // namespace game

/*
 * Runs the end of a bonus level: it announces the level with the HUD hidden and the game paused,
 * brings both back after the animation, and meanwhile can finish the level early once the map is
 * eaten up.
 */
#include "game/match/BonusEndOfLevelMechanicHandler.h"

#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/LevelGoalService.h"

namespace game {

struct BonusLevelScreen;

Task<> BonusEndOfLevelMechanicHandler::ShowKeepGoingScreenWhenPossible(Token token) {
  co_await WaitForDeathOffer(token);
  ShowHud(false);
  HideHalfTimeScreen();
  PauseTheGame();
  co_await Announce<BonusLevelScreen>(token);
}

void BonusEndOfLevelMechanicHandler::OnEndOfLevelMechanicAnimationFinished() {
  ShowHud(true);
  UnpauseTheGame();
}

Task<> BonusEndOfLevelMechanicHandler::CheckIfMapIsFullyCompleted(Token token) {
  const Ptr<LevelGoalService> goals = ServiceLocator::GetSceneService<LevelGoalService>();
  // Looks once a second until the match ends or Dispose cancels the wait. A level without a
  // percent goal just keeps waiting.
  while (!m_gameSessionService->HasGameEnded) {
    co_await Delay(1, Clock::Scaled, token);
    const Ptr<PercentGoalHandler> share = goals->PercentGoalHandler();
    if (!share || !share->IsFullyCompleted()) continue;
    LogChannels::Levels.LogDebug("CheckIfMapIsFullyCompleted: Map is fully completed");
    co_return FinishTheLevel();
  }
}

void BonusEndOfLevelMechanicHandler::Dispose() {
  BaseEndOfLevelMechanicHandler::Dispose();
  m_checkIfMapIsFullyCTS.Cancel();
}

}  // namespace game

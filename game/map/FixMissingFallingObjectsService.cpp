/*
 * Watches for objects that have left the valid height range and gives them to the player's hole.
 * The game start signal decides whether the level needs this; if it does, a coroutine goes through
 * the session's current falling objects at a fixed interval until the game ends or Dispose cancels
 * it.
 */
#include "game/map/FixMissingFallingObjectsService.h"

#include <algorithm>

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameSessionService.h"
#include "game/levels/LevelGoalData.h"
#include "game/levels/LevelsService.h"

namespace game {

FixMissingFallingObjectsService::FixMissingFallingObjectsService(Ptr<SignalService> signals, Ptr<GameSessionService> session)
    : m_signalService(signals), m_gameSessionService(session) {
  if (signals) signals->ObserveSignal<GameStartedSignal>(this, &FixMissingFallingObjectsService::OnGameStarted);
}

// Cancelling ends the wait in CheckMissingFallingObjects, which then returns without reading the
// session again.
void FixMissingFallingObjectsService::Dispose() {
  if (m_signalService) m_signalService->RemoveSignalObserver<GameStartedSignal>(this, &FixMissingFallingObjectsService::OnGameStarted);
  m_cancellationTokenSource.Cancel();
}

void FixMissingFallingObjectsService::OnGameStarted(const GameStartedSignal& signal) {
  LogChannels::Debug.LogDebug("[FixMissingFallingObjectsService:OnGameStarted]");
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  const bool isPercent = std::any_of(signal.LevelGoals.begin(), signal.LevelGoals.end(),
                                     [](const Ref<ILevelGoalData>& goal) { return goal && goal->GoalType() == LevelGoalType::Percent; });
  // One percent goal is enough to need the service; other levels have to ask for it through
  // LevelsService, and without that they go unchecked.
  if (!isPercent && !(levels && levels->CurrentLevelNeedsToFixMissingCollectedObjects())) return;
  LogChannels::Debug.LogDebug("[FixMissingFallingObjectsService:OnGameStarted] Service is needed");
  Start(CheckMissingFallingObjects(m_cancellationTokenSource));
}

Task<> FixMissingFallingObjectsService::CheckMissingFallingObjects(Token token) {
  while (!m_gameSessionService->HasGameEnded) {
    if (const Ref<Hole> player = m_gameSessionService->CurrentHole) {
      std::vector<Ref<FallingObjectBehaviour>> lost;
      for (const Ref<FallingObjectBehaviour>& one : m_gameSessionService->CurrentFallingObjects) {
        if (!one || !one->FallingObject() || one->IsDestroyed()) continue;
        const float height = one->transform->Position().y;
        // The limits themselves count as outside, and so does NaN: it fails both comparisons, and
        // the negation turns that into a loss.
        if (!(height > MinFallingObjectValidY && height < MaxFallingObjectValidY)) lost.push_back(one);
      }
      // Handled after the search, so that nothing done to an object here can disturb the loop over
      // CurrentFallingObjects.
      for (const Ref<FallingObjectBehaviour>& one : lost) {
        LogChannels::Debug.LogDebug("[GameManager:Update] Invalid position for " + one->object->name + " ... fixing it...");
        // The player's hole has to be in place before the object is disabled, so that the loss is
        // credited to it.
        one->ReplaceSwallowingHole(*player);
        one->ForceHole(*player);
        one->ForceDisableObject(0);
      }
    }
    if (co_await Quietly(Delay(CheckIntervalSeconds, Clock::Scaled, token))) {
      LogChannels::Debug.LogDebug("[FixMissingFallingObjectsService:CheckMissingFallingObjects] Operation canceled");
      co_return;
    }
  }
  LogChannels::Debug.LogDebug("[!]CheckMissingFallingObjects: Finished");
}

}  // namespace game

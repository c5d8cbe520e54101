/*
 * Adds up what the local player's hole eats toward a goal and reports it through signals. Each
 * eaten object goes through the subclass's ValueOf, which gives its worth or None. A worth is
 * added to the count and an update goes out, then completion is told if this addition brought it
 * about. The loot goal is never completed by eating, only by force or by the end of the match. The
 * constructors register the observers, so Dispose has to run to take them off again.
 */
#include "game/hole/GoalHandlers.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/core/Signals.h"
#include "game/hole/FallingObject.h"
#include "game/levels/StageProgression.h"

namespace game {

CountingGoalHandler::CountingGoalHandler(LevelGoalType type, int target, Ref<game::UniqueObjectItem> item, Ptr<SignalService> signalService)
    : m_uniqueObjectItem(std::move(item)), m_signalService(std::move(signalService)), m_goalType(type), m_targetValue(target) {
  m_signalService->ObserveSignal<FallenObjectEatenByHoleSignal>(this, &CountingGoalHandler::OnObjectEaten);
}

void CountingGoalHandler::Dispose() {
  m_signalService->RemoveSignalObserver<FallenObjectEatenByHoleSignal>(this, &CountingGoalHandler::OnObjectEaten);
}

void CountingGoalHandler::OnObjectEaten(const FallenObjectEatenByHoleSignal& signal) {
  const int value = signal.IsPlayer ? ValueOf(signal) : None;
  if (value == None) return;
  // Read before the count changes, so that completion is told once: at 8 of 10, a worth of 3 gives
  // 11 and tells it, while the next object only sends an update.
  const bool wasCompleted = IsCompleted();
  m_currentValue += value;
  // A loot object worth 0 still sends an update, but with an empty text instead of "+0".
  m_signalService->DispatchSignal<GoalUpdatedSignal>(this, float(value), 1, value < 1 ? "" : Format("+{0}", value));
  if (IsCompleted() && !wasCompleted) TellCompleted();
}

void CountingGoalHandler::TellCompleted() { m_signalService->DispatchSignal<GoalCompletedSignal>(this); }

void CountingGoalHandler::ForceComplete() {
  if (IsCompleted()) return;
  // A virtual step: score and eat goals jump to their target, while a loot goal sets its flag and
  // keeps the points it has.
  SetCompleted();
  m_signalService->DispatchSignal<GoalUpdatedSignal>(this);
  TellCompleted();
}

Json CountingGoalHandler::GetGoalAnalyticsData() const {
  Json data{{"goal_type", ToLower(EnumName(m_goalType))}};
  if (m_targetValue > 0) data["target"] = float(m_targetValue);
  return data;
}

Json CountingGoalHandler::GetScoreAnalyticsData() const {
  Json data{{"goal_type", ToLower(EnumName(m_goalType))}};
  if (m_targetValue > 0) data["target"] = m_targetValue;
  data["score"] = m_currentValue;
  return data;
}

int ScoreGoalHandler::ValueOf(const FallenObjectEatenByHoleSignal& signal) const { return signal.Points < 1 ? None : signal.Points; }

int EatGoalHandler::ValueOf(const FallenObjectEatenByHoleSignal& signal) const {
  return signal.FallingObject->UniqueObjectItemTag == m_uniqueObjectItem ? 1 : None;
}

int LootGoalHandler::ValueOf(const FallenObjectEatenByHoleSignal& signal) const {
  return signal.FallingObject->UniqueObjectItemTag == m_uniqueObjectItem ? signal.Points : None;
}

LootGoalHandler::LootGoalHandler(Ref<game::UniqueObjectItem> item, Ptr<SignalService> signalService)
    : CountingGoalHandler(LevelGoalType::Loot, 0, std::move(item), std::move(signalService)) {
  m_signalService->ObserveSignal<GameFinishedSignal>(this, &LootGoalHandler::OnGameFinished);
}

void LootGoalHandler::Dispose() {
  CountingGoalHandler::Dispose();
  m_signalService->RemoveSignalObserver<GameFinishedSignal>(this, &LootGoalHandler::OnGameFinished);
}

void LootGoalHandler::OnGameFinished(const GameFinishedSignal&) {
  // ForceComplete sets the same flag, so whichever comes first tells completion and the other does
  // nothing.
  if (std::exchange(m_completed, true)) return;
  if (const Ref<StageProgression> stages = FindFirst<StageProgression>()) stages->AllMissionsCompleted = true;
  TellCompleted();
}

}  // namespace game

/*
 * Declares goals that share one counting base and differ in what an eaten object is worth to them.
 * The base holds the count and the target and sends the signals; a subclass answers ValueOf and
 * may replace how completion is set and read. The loot goal does replace it, because its target of
 * 0 would make the base call it complete from the start.
 */
#pragma once
#include "game/core/SignalService.h"
#include "game/hole/IGoalHandler.h"

namespace game {

struct FallenObjectEatenByHoleSignal;
struct GameFinishedSignal;

// A goal that counts what the player's hole eats. It goes on counting when it is reached.
class CountingGoalHandler : public Object, public IGoalHandler {
public:
  CountingGoalHandler(LevelGoalType type, int target, Ref<UniqueObjectItem> item, Ptr<SignalService> signalService);
  LevelGoalType GoalType() const override { return m_goalType; }
  Ref<game::UniqueObjectItem> UniqueObjectItem() const { return m_uniqueObjectItem; }
  float CurrentValue() const override { return float(m_currentValue); }
  float TargetValue() const override { return float(m_targetValue); }
  // Without a target it stays 0. It isn't capped, as counting goes on past the target: 15 of 10
  // gives 1.5.
  float NormalizedProgress() const override { return m_targetValue > 0 ? float(m_currentValue) / float(m_targetValue) : 0; }
  bool IsCompleted() const override { return m_currentValue >= m_targetValue; }
  bool SpawnablesCanBeStopped() const override { return true; }
  void ForceComplete() override;
  Json GetGoalAnalyticsData() const override;
  Json GetScoreAnalyticsData() const override;
  void Dispose() override;

protected:
  virtual int ValueOf(const FallenObjectEatenByHoleSignal&) const = 0;  // none: it doesn't count
  // Must leave IsCompleted true, since ForceComplete tells completion right after it. A subclass
  // with its own idea of completion has to override both.
  virtual void SetCompleted() { m_currentValue = m_targetValue; }
  void TellCompleted();
  // It is -1 and not 0, so that an object worth 0 can still count and send an update.
  static constexpr int None = -1;
  const Ref<game::UniqueObjectItem> m_uniqueObjectItem;  // none: things of no special kind
  Ptr<SignalService> m_signalService;

private:
  void OnObjectEaten(const FallenObjectEatenByHoleSignal&);
  const LevelGoalType m_goalType;
  int m_currentValue = 0;
  const int m_targetValue;
};

class ScoreGoalHandler : public CountingGoalHandler {  // points
public:
  ScoreGoalHandler(int target, Ptr<SignalService> signalService)
      : CountingGoalHandler(LevelGoalType::Score, target, nullptr, std::move(signalService)) {}

private:
  int ValueOf(const FallenObjectEatenByHoleSignal&) const override;
};

class EatGoalHandler : public CountingGoalHandler {  // things of one kind
public:
  EatGoalHandler(Ref<game::UniqueObjectItem> item, int target, Ptr<SignalService> signalService)
      : CountingGoalHandler(LevelGoalType::Eat, target, std::move(item), std::move(signalService)) {}

private:
  int ValueOf(const FallenObjectEatenByHoleSignal&) const override;
};

class LootGoalHandler : public CountingGoalHandler {  // as many points as one can get from one kind, until the match ends
public:
  LootGoalHandler(Ref<game::UniqueObjectItem> item, Ptr<SignalService> signalService);
  bool IsCompleted() const override { return m_completed; }
  void Dispose() override;

private:
  int ValueOf(const FallenObjectEatenByHoleSignal&) const override;
  void SetCompleted() override { m_completed = true; }
  void OnGameFinished(const GameFinishedSignal&);
  bool m_completed = false;
};

}  // namespace game

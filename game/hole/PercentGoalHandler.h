#pragma once
#include <map>
#include <set>

#include "engine/base/Task.h"
#include "game/core/OrderedSet.h"
#include "game/core/SignalService.h"
#include "game/hole/IGoalHandler.h"

namespace game {

class FallingObject;
class GameSessionService;
struct AllBotsDisabledSignal;
struct FallenObjectEatenByHoleSignal;
struct HoleKilledSignal;

// The player has to eat a share of the map. What a rival ate goes to whoever eats the rival.
// The map's own things count; what appears during the match can only take away.
class PercentGoalHandler : public Object, public IGoalHandler {
public:
  PercentGoalHandler(int target, Ptr<SignalService>);
  LevelGoalType GoalType() const override { return LevelGoalType::Percent; }
  float CurrentValue() const override { return TotalProgressPercent(); }
  float TargetValue() const override { return float(m_targetValue); }
  float NormalizedProgress() const override { return TotalProgressPercent() / float(m_targetValue); }
  bool IsCompleted() const override { return m_forceCompleted || TotalProgressPercent() >= float(m_targetValue); }
  bool IsFullyCompleted() const { return TotalProgressPercent() >= 100; }
  bool SpawnablesCanBeStopped() const override;
  void ForceComplete() override;
  Json GetGoalAnalyticsData() const override;
  Json GetScoreAnalyticsData() const override;
  void Dispose() override;

  float TotalProgressPercent() const;                           // 90 % of the map is all of it where 10 % are forgiven
  std::string TotalProgressPercentStringShownToPlayer() const;  // never the target before it is reached
  float TotalProgressPercentStringShownToPlayerAsFloat() const;
  float StaticObjectsProgressPercent() const { return ShareOf(StaticObjectsProgress); }
  float SpawnableObjectsProgressPercent() const { return ShareOf(SpawnableObjectsProgress); }
  int LevelTotalPoints() const { return m_levelTotalPoints; }  // 0: not known before something is eaten
  float EatEverythingTolerance() const { return m_eatEverythingTolerance; }
  int StaticObjectsProgress = 0, SpawnableObjectsProgress = 0;  // points
  std::map<int, int> StaticObjectsPointsByBotHoleId, SpawnableObjectsPointsByBotHoleId;
  int TotalStaticObjectsPointsEatenByBots() const;
  int GetCurrentXpFromBot(int botHoleId) const;
  float AwardedPercentPointsFromVictimdBot(int killedBotId) const;
  static int DetermineFlyingStarsWhenPlayerEatsBot(float botPercentProgress);

private:
  float ShareOf(int points) const { return m_levelTotalPoints > 0 ? float(points) * 100 / float(m_levelTotalPoints) : 0; }
  void OnObjectEaten(const FallenObjectEatenByHoleSignal&);
  void OnHoleKilled(const HoleKilledSignal&);
  void OnAllBotsDisabled(const AllBotsDisabledSignal&);
  void UpdateProgress(int spawnablePoints, int staticPoints, std::string feedbackText, int flyingStars);
  Task<> SendUpdatedSignalPeriodically();
  bool m_forceCompleted = false;
  float m_eatEverythingTolerance = 0;  // percent
  int m_levelTotalPoints = 0;
  const int m_targetValue;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<SignalService> m_signalService;
  CancelSource m_cancellationTokenSource;
  std::map<int, float> m_killedBotPercentPointsAwarded;
  std::set<int> m_deadHoleIds;               // what they still eat is the player's
  OrderedSet<Ref<FallingObject>> m_counted;  // things come back, but count once
};

}  // namespace game

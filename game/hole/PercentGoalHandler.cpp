/*
 * Keeps the points eaten by the player and by each rival, and turns the player's share into a
 * percentage of the level's total. A rival's points wait under its hole id until it is killed or
 * all bots are disabled, and then move to the killer or the player. Changes to the player's points
 * go through UpdateProgress, which sends the update and completion signals. The percentage is
 * computed anew at each question, because it also depends on what is still left on the map.
 */
#include "game/hole/PercentGoalHandler.h"

#include <numeric>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/Referee.h"

namespace game {

// Gives a level only if the service, the level and its stage data are all there, so callers check
// one pointer.
static Ref<LevelConfig> CurrentLevel() {
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  const Ref<LevelConfig> level = levels ? levels->CurrentLevel() : nullptr;
  return level && level->stageData ? level : nullptr;
}

PercentGoalHandler::PercentGoalHandler(int target, Ptr<SignalService> signalService)
    : m_targetValue(std::max(target, 1)), m_signalService(std::move(signalService)) {
  // The limit of 99 keeps the divisor in TotalProgressPercent at 1 or more.
  if (const Ref<LevelConfig> level = CurrentLevel()) m_eatEverythingTolerance = std::clamp(level->EatEverythingTolerance(), 0.f, 99.f);
  LogChannels::Debug.LogDebug(
      Format("PercentGoalHandler.ctor: Target: {0}, EatEverythingTolerance: {1}", m_targetValue, m_eatEverythingTolerance));
  m_signalService->ObserveSignal<FallenObjectEatenByHoleSignal>(this, &PercentGoalHandler::OnObjectEaten);
  m_signalService->ObserveSignal<HoleKilledSignal>(this, &PercentGoalHandler::OnHoleKilled);
  m_signalService->ObserveSignal<AllBotsDisabledSignal>(this, &PercentGoalHandler::OnAllBotsDisabled);
  ServiceLocator::TryGetSceneService(m_gameSessionService);
}

void PercentGoalHandler::Dispose() {
  // Ends the periodic task, which would otherwise go on using this handler.
  m_cancellationTokenSource.Cancel();
  m_signalService->RemoveSignalObserver<FallenObjectEatenByHoleSignal>(this, &PercentGoalHandler::OnObjectEaten);
  m_signalService->RemoveSignalObserver<HoleKilledSignal>(this, &PercentGoalHandler::OnHoleKilled);
  m_signalService->RemoveSignalObserver<AllBotsDisabledSignal>(this, &PercentGoalHandler::OnAllBotsDisabled);
}

// ---- How far the player is

int PercentGoalHandler::TotalStaticObjectsPointsEatenByBots() const {
  return std::accumulate(StaticObjectsPointsByBotHoleId.begin(), StaticObjectsPointsByBotHoleId.end(), 0,
                         [](int sum, const auto& entry) { return sum + entry.second; });
}

float PercentGoalHandler::TotalProgressPercent() const {
  if (m_levelTotalPoints <= 0) return 0;
  const Ref<Referee> match = Referee::Instance();
  Ref<FallingObject> left;
  // Points held by rivals can still be won, so they count as something left. Once neither objects
  // nor such points remain, the player has 100, whatever the sum says. With no referee the plain
  // share is used.
  const bool isAnythingLeft = !match || match->TryGetValidEat100FallingObject(left) || TotalStaticObjectsPointsEatenByBots() > 0;
  float percent = isAnythingLeft ? std::min(StaticObjectsProgressPercent(), 100.f) : 100;
  // Only a negative share has an effect: 80 with -5 gives 75, 80 with +5 stays 80.
  if (match && match->HasSpawnableObjects) percent += std::min(SpawnableObjectsProgressPercent(), 0.f);
  // With a tolerance of 10, a share of 90 becomes 90 * 100 / 90 = 100, and a share of 99 becomes
  // 110.
  return percent * 100 / (100 - m_eatEverythingTolerance);
}

bool PercentGoalHandler::SpawnablesCanBeStopped() const {
  const Ref<Referee> match = Referee::Instance();
  return !match || !match->HasSpawnableObjects || SpawnableObjectsProgressPercent() >= 0;
}

std::string PercentGoalHandler::TotalProgressPercentStringShownToPlayer() const {
  auto withDecimal = [](float percent) { return Format("{0:F1}", percent); };
  const float percent = TotalProgressPercent();
  // Against a target of 90, 89.97 would be rounded to 90.0; held at 89.9 it does not look
  // finished.
  if (!IsCompleted()) return withDecimal(std::min(percent, float(m_targetValue) - 0.1f));
  const Ref<LevelConfig> level = CurrentLevel();
  if (!level || level->EndOfLevelType() == EndOfLevelType::None) return std::to_string(m_targetValue);
  return withDecimal(std::min(percent, 100.f));
}

float PercentGoalHandler::TotalProgressPercentStringShownToPlayerAsFloat() const {
  float percent = 0;
  // Reading the text back gives the report the rounded and limited number the player saw.
  TryParse(TotalProgressPercentStringShownToPlayer(), percent, Culture::Current());
  return percent;
}

// ---- What happens on the map

void PercentGoalHandler::UpdateProgress(int spawnablePoints, int staticPoints, std::string feedbackText, int flyingStars) {
  // Both are read before the points change: one so that GoalCompletedSignal goes out when this
  // change crosses the target and not on later updates, the other for the difference sent along.
  const bool wasComplete = IsCompleted();
  const float before = TotalProgressPercent();
  StaticObjectsProgress += staticPoints;
  SpawnableObjectsProgress += spawnablePoints;
  m_signalService->DispatchSignal<GoalUpdatedSignal>(this, TotalProgressPercent() - before, flyingStars, std::move(feedbackText));
  if (!wasComplete && IsCompleted()) m_signalService->DispatchSignal<GoalCompletedSignal>(this);
}

void PercentGoalHandler::OnObjectEaten(const FallenObjectEatenByHoleSignal& signal) {
  const FallingObject& eaten = *signal.FallingObject;
  if (eaten.LiveOpsItem) return;
  // A total of 0 marks the first object eaten. This has to come before the next line sets the
  // total, or the periodic task would not start.
  if (m_levelTotalPoints == 0 && m_gameSessionService) Start(SendUpdatedSignalPeriodically());
  m_levelTotalPoints = signal.LevelTotalPoints;
  if (eaten.HasOverriddenPoints() || !m_counted.Add(signal.FallingObject)) return;
  const int points = eaten.Points;
  // A living rival's points are parked under its id. A dead one has already passed its tally on
  // and no later kill would collect more, so its late meals fall through to the player.
  if (!signal.IsPlayer && !m_deadHoleIds.contains(signal.HoleId)) {
    (eaten.IsSpawnable() ? SpawnableObjectsPointsByBotHoleId : StaticObjectsPointsByBotHoleId)[signal.HoleId] += points;
    return;
  }
  const std::string text = points >= 1 ? Format("+{0}", points) : "";
  // One star for an object worth 1 point or more, none for 0.
  UpdateProgress(eaten.IsSpawnable() ? points : 0, eaten.IsSpawnable() ? 0 : points, text, std::min(points, 1));
}

void PercentGoalHandler::OnHoleKilled(const HoleKilledSignal& signal) {
  const int playerId = m_gameSessionService && m_gameSessionService->CurrentHole ? m_gameSessionService->CurrentHole->PlayerId : 0;
  if (signal.VictimHoleId == playerId) return;
  auto take = [&](std::map<int, int>& points) {
    // Taking the entry out of the map means the same tally cannot be handed over twice; a rival
    // that ate nothing gives 0.
    const auto entry = points.extract(signal.VictimHoleId);
    return entry ? entry.mapped() : 0;
  };
  const int fixed = take(StaticObjectsPointsByBotHoleId), spawnable = take(SpawnableObjectsPointsByBotHoleId);
  m_deadHoleIds.insert(signal.VictimHoleId);
  if (signal.KillerHoleId != playerId) {
    // Tallies add up along the chain: if a rival with 20 kills one with 30, it holds 50, and the
    // player gets all 50 for killing it.
    StaticObjectsPointsByBotHoleId[signal.KillerHoleId] += fixed;
    SpawnableObjectsPointsByBotHoleId[signal.KillerHoleId] += spawnable;
    return;
  }
  const float award = ShareOf(fixed + spawnable);
  // Stored before the signals go out, so that an observer can already ask for it. It is the plain
  // share without the tolerance: 50 of 1000 points is 5.
  m_killedBotPercentPointsAwarded[signal.VictimHoleId] = award;
  UpdateProgress(spawnable, fixed, "", DetermineFlyingStarsWhenPlayerEatsBot(award));
}

int PercentGoalHandler::DetermineFlyingStarsWhenPlayerEatsBot(float botPercentProgress) {
  // Ten stars per percent: 2.5 gives 25, 0.04 still gives 1, and 8 is held at 50.
  return std::clamp(int(botPercentProgress * 10), 1, 50);
}

void PercentGoalHandler::OnAllBotsDisabled(const AllBotsDisabledSignal&) {
  const int points = TotalStaticObjectsPointsEatenByBots();
  // Cleared after the sum is taken and before the update: entries left here would make
  // TotalProgressPercent believe there is still something to win.
  StaticObjectsPointsByBotHoleId.clear();
  UpdateProgress(0, points, "", 0);
}

int PercentGoalHandler::GetCurrentXpFromBot(int botHoleId) const {
  const auto found = StaticObjectsPointsByBotHoleId.find(botHoleId);
  return found == StaticObjectsPointsByBotHoleId.end() ? 0 : found->second;
}

float PercentGoalHandler::AwardedPercentPointsFromVictimdBot(int killedBotId) const {
  const auto found = m_killedBotPercentPointsAwarded.find(killedBotId);
  if (found != m_killedBotPercentPointsAwarded.end()) return found->second;
  LogChannels::Debug.LogError(Format(
      "[!]PercentGoalHandler.AwardedPercentPointsFromVictimdBot: Bot {0} not found in m_killedBotPercentPointsAwarded", killedBotId));
  return 0;
}

void PercentGoalHandler::ForceComplete() {
  if (IsCompleted()) return;
  // Set before the signals, since LevelGoalService asks IsCompleted again on GoalUpdatedSignal.
  m_forceCompleted = true;
  m_signalService->DispatchSignal<GoalUpdatedSignal>(this);
  m_signalService->DispatchSignal<GoalCompletedSignal>(this);
}

// Things may vanish from the map without being eaten, so whoever waits for the goal has to look again.
Task<> PercentGoalHandler::SendUpdatedSignalPeriodically() {
  const Token token = m_cancellationTokenSource;
  // The task is started only when there is a session service, so it is used unchecked here.
  while (!m_gameSessionService->HasGameEnded) {
    co_await Delay(1, Clock::Scaled, token);
    // Adding nothing still recomputes the percentage, which jumps to 100 once the last object is
    // gone.
    UpdateProgress(0, 0, "", 0);
  }
}

// ---- Reports

Json PercentGoalHandler::GetGoalAnalyticsData() const {
  return {{"goal_type", "percent"}, {"target_static", float(m_targetValue)}, {"target_spawnable", 0}};
}

Json PercentGoalHandler::GetScoreAnalyticsData() const {
  Json data = GetGoalAnalyticsData();
  data["map_base_points"] = m_levelTotalPoints;
  data["score_static"] = StaticObjectsProgress;
  data["score_spawnable"] = SpawnableObjectsProgress;
  data["tolerance"] = m_eatEverythingTolerance;
  data["score_displayed"] = TotalProgressPercentStringShownToPlayerAsFloat();
  return data;
}

}  // namespace game

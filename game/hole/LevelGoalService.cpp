/*
 * Builds one handler per usable goal when a match starts, then listens for goal updates until
 * every handler is complete. Each GoalUpdatedSignal first feeds the percentage analytics and then
 * the completion check; both read the progress out of the handlers, so no score is kept here. A
 * new match start replaces the handlers and resets the finished flag, while thresholds already
 * reported stay reported.
 */
#include "game/hole/LevelGoalService.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/GoalHandlers.h"
#include "game/system/Brindle.h"

namespace game {

LevelGoalService::LevelGoalService(std::vector<float> pendingGoalPercentageToTrack)
    : m_signalService(ServiceLocator::Global()->Get<SignalService>()),
      m_pendingGoalPercentageToTrack(std::move(pendingGoalPercentageToTrack)) {
  // Ascending order lets TrackGoalPercentage look at the front alone: {0.9, 0.5} becomes {0.5,
  // 0.9}, and 0.5 is reported first.
  std::sort(m_pendingGoalPercentageToTrack.begin(), m_pendingGoalPercentageToTrack.end());
  m_signalService->ObserveSignal<GameStartedSignal>(this, &LevelGoalService::OnGameStarted);
  m_signalService->ObserveSignal<GoalUpdatedSignal>(this, &LevelGoalService::OnGoalUpdated);
}

void LevelGoalService::Dispose() {
  // Dropping the pointers is not enough: the percent handler, for one, observes signals and runs a
  // task, and its Dispose is what ends both.
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers) handler->Dispose();
  m_goalHandlers.clear();
  m_signalService->RemoveSignalObserver<GameStartedSignal>(this, &LevelGoalService::OnGameStarted);
  m_signalService->RemoveSignalObserver<GoalUpdatedSignal>(this, &LevelGoalService::OnGoalUpdated);
}

Ptr<IGoalHandler> LevelGoalService::CreateHandler(const ILevelGoalData& goal) const {
  switch (goal.GoalType()) {
    case LevelGoalType::Score:
      return Make<ScoreGoalHandler>(goal.GoalTarget(), m_signalService);
    case LevelGoalType::Eat:
      return Make<EatGoalHandler>(goal.UniqueObjectItem(), goal.GoalTarget(), m_signalService);
    case LevelGoalType::Percent:
      // Inside this class the bare name means the method PercentGoalHandler(), so the type needs
      // its namespace.
      return Make<game::PercentGoalHandler>(goal.GoalTarget(), m_signalService);
    case LevelGoalType::Loot:
      return Make<LootGoalHandler>(goal.UniqueObjectItem(), m_signalService);
    case LevelGoalType::None:
      break;
  }
  // No handler for None; OnGameStarted leaves such a goal out, so it neither weighs on the average
  // nor holds up the finish.
  return nullptr;
}

void LevelGoalService::OnGameStarted(const GameStartedSignal& signal) {
  m_allGoalsFinished = false;
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers) handler->Dispose();
  m_goalHandlers.clear();
  for (const Ref<ILevelGoalData>& goal : signal.LevelGoals) {
    const LevelGoalType type = goal->GoalType();
    // Goals that ask for things may share a type, since each can want a different item. Of any
    // other type the first in the list wins, because the question looks at the handlers made so
    // far.
    if (!goal->Kind().asksForThings && HasGoalType(type)) {
      LogChannels::Debug.LogError(Format("[!] LevelGoalService.OnGameStarted: GoalType {0} already exists. Skipping.", type));
      continue;
    }
    if (const Ptr<IGoalHandler> handler = CreateHandler(*goal)) m_goalHandlers.push_back(handler);
  }
}

void LevelGoalService::OnGoalUpdated(const GoalUpdatedSignal&) {
  // In this order the last threshold is reported before AllGoalsFinishedSignal goes out.
  TrackGoalPercentage();
  CheckAllGoalsFinished();
}

void LevelGoalService::TrackGoalPercentage() {
  // Without handlers the average is 0, which would count as reaching a threshold of 0.
  if (m_goalHandlers.empty()) return;
  const float average = GetAverageGoalPercentage();
  // One update can pass several thresholds: with {0.25, 0.5, 0.75} and an average of 0.6, the
  // first two are sent and 0.75 stays. Erasing each after it is sent keeps it from being sent
  // again.
  while (!m_pendingGoalPercentageToTrack.empty() && average >= m_pendingGoalPercentageToTrack.front()) {
    Brindle::TrackCustomEventWithContext("goal_percentage_reached", {{"percentage", m_pendingGoalPercentageToTrack.front()}});
    m_pendingGoalPercentageToTrack.erase(m_pendingGoalPercentageToTrack.begin());
  }
}

void LevelGoalService::CheckAllGoalsFinished() {
  if (m_allGoalsFinished) return;
  // An empty list would pass the loop below and count as a finished match.
  if (m_goalHandlers.empty()) {
    LogChannels::Debug.LogError("[!] LevelGoalService.CheckAllGoalsFinished: No goal handlers found.");
    return;
  }
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers)
    if (!handler->IsCompleted()) return;
  LogChannels::Debug.LogDebug("[!] LevelGoalService.CheckAllGoalsFinished: All goals are done!");
  // Set before the signal, so that an observer which causes another goal update does not bring a
  // second announcement.
  m_allGoalsFinished = true;
  m_signalService->DispatchSignal<AllGoalsFinishedSignal>();
}

// ---- Questions

bool LevelGoalService::HasGoalType(LevelGoalType goalType) const {
  return std::any_of(m_goalHandlers.begin(), m_goalHandlers.end(), [&](const auto& handler) { return handler->GoalType() == goalType; });
}

Ptr<PercentGoalHandler> LevelGoalService::PercentGoalHandler() const {
  const std::vector<Ptr<game::PercentGoalHandler>> handlers = GetGoalHandlersByType<game::PercentGoalHandler>();
  return handlers.empty() ? nullptr : handlers.front();
}

bool LevelGoalService::SpawnablesCanBeStopped() const {
  // One handler that still needs the spawnables keeps them coming; with no handlers the answer is
  // true.
  return std::all_of(m_goalHandlers.begin(), m_goalHandlers.end(), [](const auto& handler) { return handler->SpawnablesCanBeStopped(); });
}

float LevelGoalService::GetAverageGoalPercentage() const {
  float sum = 0;
  // Progress of 1.5 and 0.2 gives (1 + 0.2) / 2 = 0.6, not 0.85. There is no lower limit, so a
  // negative progress pulls the average down.
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers) sum += std::min(1.f, handler->NormalizedProgress());  // more of one is no help
  return m_goalHandlers.empty() ? 0 : sum / float(m_goalHandlers.size());
}

// ---- Reports, and for developers

static void Track(Json& props, const char* key, Json data) {
  // The value is stored as text, in the same form as the log line, not as a nested array.
  props[key] = JsonText(data);
  LogChannels::Analytics.LogDebug(std::string("LevelGoalService.TrackAnalytics: ") + key + ": " + JsonText(data));
}

void LevelGoalService::TrackGameStartAnalytics(Json& props) const {
  Json goals = Json::array();
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers) goals.push_back(handler->GetGoalAnalyticsData());
  Track(props, "goals", std::move(goals));
}

void LevelGoalService::TrackGameFinishAnalytics(Json& props) const {
  Json scores = Json::array();
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers) scores.push_back(handler->GetScoreAnalyticsData());
  Track(props, "scores", std::move(scores));
}

void LevelGoalService::DebugForceAllGoalsCompleted() {
  if (m_allGoalsFinished) return;
  LogChannels::Debug.LogDebug("[!] LevelGoalService.DebugForceAllGoalsCompleted: Forcing all goals completed.");
  // The finish is not announced here: the percent handler answers with a GoalUpdatedSignal, and
  // OnGoalUpdated then finds the goals complete in the usual way.
  for (const Ptr<IGoalHandler>& handler : m_goalHandlers) handler->ForceComplete();
}

}  // namespace game

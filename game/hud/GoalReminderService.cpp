#include "game/hud/GoalReminderService.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "engine/motion/Tween.h"
#include "game/core/Signals.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/GoalHandlers.h"
#include "game/hole/Hole.h"
#include "game/hud/GameHudService.h"
#include "game/hud/GoalReminderHUD.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/MissionsHUD.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/StageProgression.h"
#include "game/match/InfiniteTowerEndOfLevelMechanicHandler.h"

namespace game {

static std::string KeyOf(LevelGoalType type) { return "GoalReminder.TutorialCompleted." + EnumName(type); }

bool GoalReminderService::Prefs::IsGoalTypeTutorialCompleted(LevelGoalType type) {
  return type == LevelGoalType::None || Preferences::GetInt(KeyOf(type)) == 1;
}

void GoalReminderService::Prefs::SetGoalTypeTutorialCompleted(LevelGoalType type, bool completed) {
  if (type != LevelGoalType::None) Preferences::Set(KeyOf(type), int32_t(completed));
}

GoalReminderService::GoalReminderService(Ptr<GameHudConfig> config, Ptr<GameHudService> huds, Ptr<GameSessionService> session,
                                         Ptr<EndOfLevelMechanicService> mechanics, Ptr<SignalService> signals)
    : m_gameHudConfig(std::move(config)),
      m_gameHudService(std::move(huds)),
      m_gameSessionService(std::move(session)),
      m_endOfLevelMechanicService(std::move(mechanics)),
      m_signalService(std::move(signals)) {
  m_gameHudService->IsHudInstantiated() ? InitializeHUD()
                                        : m_gameHudService->OnHudInstantiated.Add(this, &GoalReminderService::OnGameHudInstantiated);
  if (!IsEnabled()) return;
  m_gameSessionService->OnGameStarted.Add(this, &GoalReminderService::OnGameStarted);
  m_gameSessionService->OnGameTick.Add(this, &GoalReminderService::OnGameTick);
  m_gameSessionService->OnGameEnded.Add(this, &GoalReminderService::OnGameEnded);
  m_endOfLevelMechanicService->CurrentEndOfLevelMechanicHandler->EndOfLevelMechanicStarted.Add(
      this, &GoalReminderService::OnEndOfLevelMechanicStarted);
  m_signalService->ObserveSignal<GoalUpdatedSignal>(this, &GoalReminderService::OnGoalUpdated);
  m_signalService->ObserveSignal<GoalCompletedSignal>(this, &GoalReminderService::OnGoalCompleted);
}

void GoalReminderService::Dispose() {
  m_inactivityReminderCancellationTokenSource.Cancel();
  m_gameHudService->OnHudInstantiated.RemoveAll(this);
  m_gameSessionService->OnGameStarted.RemoveAll(this);
  m_gameSessionService->OnGameTick.RemoveAll(this);
  m_gameSessionService->OnGameEnded.RemoveAll(this);
  if (m_endOfLevelMechanicService && m_endOfLevelMechanicService->CurrentEndOfLevelMechanicHandler)
    m_endOfLevelMechanicService->CurrentEndOfLevelMechanicHandler->EndOfLevelMechanicStarted.RemoveAll(this);
  if (!m_signalService || !IsEnabled()) return;
  m_signalService->RemoveSignalObserver<GoalUpdatedSignal>(this, &GoalReminderService::OnGoalUpdated);
  m_signalService->RemoveSignalObserver<GoalCompletedSignal>(this, &GoalReminderService::OnGoalCompleted);
}

bool GoalReminderService::IsEnabled() const { return m_gameHudConfig->UseNewHud; }

void GoalReminderService::InitializeHUD() {
  if (m_gameHudService->Hud()->TryGet(m_goalReminderHUD)) m_goalReminderHUD->Hide(true);
}

// ---- What it is about

void GoalReminderService::Initialize(const std::vector<Ref<ILevelGoalData>>& goals) {
  m_trackedGoals = IsEnabled() ? SelectGoalsToTrack(goals) : std::vector<TrackedGoal>();
  m_trackedGoalType = m_trackedGoals.empty() ? LevelGoalType::None : m_trackedGoals.front().GoalData->GoalType();
  m_goalReminderHUD->Setup(std::string(GoalKind::Of(m_trackedGoalType).reminder));
}

// The first one whose kind is new to the player, and all others of that kind.
std::vector<GoalReminderService::TrackedGoal> GoalReminderService::SelectGoalsToTrack(const std::vector<Ref<ILevelGoalData>>& goals) {
  const std::vector<Ref<ILevelGoalData>> displayed = MissionsHUD::SelectGoalsToDisplay(goals);
  if (displayed.empty()) return {};
  const auto isNew = [](const Ref<ILevelGoalData>& goal) { return !Prefs::IsGoalTypeTutorialCompleted(goal->GoalType()); };
  const auto firstNew = std::find_if(displayed.begin(), displayed.end(), isNew);
  const Ref<ILevelGoalData> chosen = firstNew == displayed.end() ? displayed.front() : *firstNew;
  std::vector<TrackedGoal> tracked;
  for (const Ref<ILevelGoalData>& goal : displayed)
    if (goal->GoalType() == chosen->GoalType()) tracked.push_back({goal});
  return tracked;
}

// ---- The match

void GoalReminderService::OnGameStarted() {
  if (!m_goalReminderHUD) return;
  m_secondsSinceLastSignificantProgress = 0;
  m_goalProgressAtLastTimerReset = 0;
  m_goalReminderHUD->Hide(true);
  const Ref<LevelConfig> level = PlayedLevel();
  Initialize(level ? level->GetGoals() : std::vector<Ref<ILevelGoalData>>());
  const bool isExplained = level && !StageProgression::Instance()->ShowJoystickTutorial();  // by the level's tutorial
  if (!isExplained && !Prefs::IsGoalTypeTutorialCompleted(m_trackedGoalType)) Start(ExplainGoalAsync());
}

// It goes like a reminder: who has read it needs the place it takes.
Task<> GoalReminderService::ExplainGoalAsync() {
  m_inactivityReminderCancellationTokenSource.Renew();
  const Token token = m_inactivityReminderCancellationTokenSource;
  const float delay = m_gameHudConfig->GoalReminderInitialDelaySeconds,
              length = m_gameHudConfig->GoalReminderInactivityAutoHideDelaySeconds;
  if (co_await Quietly(Attach(m_goalReminderHUD->ShowWithDelayAsync(delay), token)) || length <= 0) co_return;
  if (co_await Quietly(Delay(length, Clock::Scaled, token)) || !m_goalReminderHUD) co_return;
  m_secondsSinceLastSignificantProgress = 0;
  m_goalReminderHUD->Hide();
}

void GoalReminderService::OnGameEnded() {
  if (m_goalReminderHUD && !Prefs::IsGoalTypeTutorialCompleted(m_trackedGoalType))
    Prefs::SetGoalTypeTutorialCompleted(m_trackedGoalType, true);
}

void GoalReminderService::OnGameTick(int, int) {
  if (!m_goalReminderHUD || m_goalReminderHUD->IsVisible() || m_trackedGoalType == LevelGoalType::None) return;
  if (AreTrackedGoalsCompleted() && !m_isTowerWanted) return;
  if (++m_secondsSinceLastSignificantProgress >= m_gameHudConfig->GoalReminderInactivitySecondsThreshold)
    Start(ShowInactivityReminderAsync());
}

void GoalReminderService::OnGoalUpdated(const GoalUpdatedSignal& signal) {
  if (!m_goalReminderHUD || m_trackedGoalType == LevelGoalType::None || signal.GoalHandler->GoalType() != m_trackedGoalType) return;
  const float target = signal.GoalHandler->TargetValue();
  const float progress = target > 0 ? signal.GoalHandler->CurrentValue() / target : m_goalProgressAtLastTimerReset;
  if (target > 0 && progress - m_goalProgressAtLastTimerReset < m_gameHudConfig->GoalReminderInactivityProgressThreshold) return;
  m_secondsSinceLastSignificantProgress = 0;
  m_goalProgressAtLastTimerReset = progress;
}

Task<> GoalReminderService::ShowInactivityReminderAsync() {
  if (!m_goalReminderHUD) co_return;
  m_inactivityReminderCancellationTokenSource.Renew();
  const Token token = m_inactivityReminderCancellationTokenSource;
  const float seconds = m_gameHudConfig->GoalReminderInactivityAutoHideDelaySeconds;
  if (!co_await Quietly(Attach(m_goalReminderHUD->ShowAndHideAsync(seconds), token))) m_secondsSinceLastSignificantProgress = 0;
}

bool GoalReminderService::AreTrackedGoalsCompleted() const { return std::ranges::all_of(m_trackedGoals, &TrackedGoal::IsCompleted); }

void GoalReminderService::OnGoalCompleted(const GoalCompletedSignal& signal) {
  if (!m_goalReminderHUD) return;
  const Ref<CountingGoalHandler> counting = signal.GoalHandler.As<CountingGoalHandler>();
  for (TrackedGoal& goal : m_trackedGoals)
    if (goal.GoalData->GoalType() == signal.GoalHandler->GoalType() &&
        (!counting || goal.GoalData->UniqueObjectItem() == counting->UniqueObjectItem()))
      goal.IsCompleted = true;
  if (!AreTrackedGoalsCompleted()) return;
  Prefs::SetGoalTypeTutorialCompleted(m_trackedGoalType, true);  // not only at the match's end: the victory may be cut off
  m_goalReminderHUD->NotifyGoalCompleted();
  m_goalReminderHUD->Hide();  // there is nothing more to remind of
  if (Ref<MissionsHUD> missions; m_gameHudService->Hud() && m_gameHudService->Hud()->TryGet(missions))
    Tween::Wait(1.4f, {.owner = missions, .onComplete = [missions] { missions->Hide(); }});  // the last thing still flies there
}

// ---- What follows the goals

void GoalReminderService::OnEndOfLevelMechanicStarted(IEndofLevelMechanicHandler&) {
  if (m_goalReminderHUD && m_endOfLevelMechanicService->EndOfLevelType == EndOfLevelType::InfiniteTower)
    Start(ShowTowerGoalAsync(m_endOfLevelMechanicService->CurrentEndOfLevelMechanicHandler));
}

Task<> GoalReminderService::ShowTowerGoalAsync(Ptr<IEndofLevelMechanicHandler> tower) {
  const auto handler = tower.As<InfiniteTowerEndOfLevelMechanicHandler>();
  if (handler) handler->CanShowHintBalloon = false;
  m_inactivityReminderCancellationTokenSource.Cancel();
  const Token token = m_goalReminderHUD->Lifetime();
  if (m_goalReminderHUD->IsVisible()) {
    tower->CanShowEndOfLevelMechanicScreen = false;
    const bool hasGone = co_await Quietly(Delay(m_goalReminderHUD->GoalCompletedAnimationDuration(), Clock::Scaled, token));
    if (!hasGone) co_await Quietly(Attach(m_goalReminderHUD->HideAsync(false), token));
    tower->CanShowEndOfLevelMechanicScreen = true;
    if (hasGone) co_return;
  }
  if (co_await Quietly(Until([tower] { return tower->IsShowingEndOfLevelMechanicScreen(); }, token))) co_return;
  if (co_await Quietly(Until([tower] { return !tower->IsShowingEndOfLevelMechanicScreen(); }, token))) co_return;
  m_isTowerWanted = true;
  const Ref<Hole> player = m_gameSessionService->CurrentHole;
  if (handler && player && player->Level < handler->RequiredLevel()) {
    m_goalReminderHUD->Setup("TXT_INFINITE_TOWER_HINT", {std::to_string(handler->RequiredLevel())});
    m_goalReminderHUD->Show();
    if (co_await Quietly(Until([=] { return !player || player->Level >= handler->RequiredLevel(); }, token))) co_return;
  }
  m_goalReminderHUD->Setup("TXT_EAT_THE_TOWER");
  m_goalReminderHUD->Show();
}

}  // namespace game

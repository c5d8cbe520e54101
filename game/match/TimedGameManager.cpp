/*
 * Runs a match's countdown and the breaks in it. RunClock repeats one pass: it waits out a break,
 * gathers frame time until a second is full, takes that second off the session's time, then
 * announces a break or deals with the end. The session's pause and time left are shared by these
 * steps, and routines that wait check them again afterwards. A break pauses the session, and
 * RunClock stands still until HalfTimeDone or something else lifts that pause.
 */
#include "game/match/TimedGameManager.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "game/core/Forced.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleTrigger.h"
#include "game/hole/PowerupsService.h"
#include "game/hud/BaseGameHud.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/IEndofLevelMechanicHandler.h"
#include "game/levels/StageProgression.h"
#include "game/match/DeathUIService.h"
#include "game/match/HalfTimeService.h"
#include "game/meta/RankManager.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/GameStateController.h"

namespace game {

Ref<TimedGameManager> TimedGameManager::Instance() { return Referee::Instance().As<TimedGameManager>(); }

// ---- The clock

// Each pass takes a second. Whatever can hold the match up is asked again after every wait, for the match may have ended meanwhile.
Routine TimedGameManager::RunClock() {
  GameSessionService& session = Session();
  session.TimeSinceStartOfTheGameInSeconds = 0;
  // Worked out once from the full time, so time won later doesn't shift the breaks.
  m_halfTimes = HalfTimes();
  while (!session.HasGameEnded && session.GameTimeLeft >= 1) {
    while (IsHalfTime() && !session.HasGameEnded) co_await NextFrame();
    co_await AnnounceEndOfLevel();
    co_await GatherSecond();
    if (session.HasGameEnded) co_return;
    // GatherSecond also returns when the match is paused, perhaps with less than a second
    // gathered. Then there is no tick, but the rest of the pass still runs.
    if (TakeSecond()) Tick();
    co_await WaitForBoostersBuyMoreFinishes();
    if (IsHalfTimeEnabled() && EndOfLevel().IsHalfTimeAllowed() && !session.GameIsPaused() && !DeathUIService::IsAsking())
      ShowBreak();
    else if (Ptr<HalfTimeService> breaks; ServiceLocator::TryGetSceneService(breaks))  // its advert may vanish while it counts down
      breaks->HideHalfTime(false);
    // If time has been won by then, the loop's condition holds again and the match goes on.
    if (session.GameTimeLeft < 1) co_await RunOutOfTime();
  }
  while ((IsAskedWhetherHeLeaves() || IsDecided()) && !session.HasGameEnded) co_await NextFrame();
  // Something else may have ended the match during the waits, and it must not be ended twice.
  if (!session.HasGameEnded) OnTimeIsUp();
}

Routine TimedGameManager::AnnounceEndOfLevel() {
  EndOfLevel().ShowEndOfLevelMechanicScreenIfNeeded();
  while (EndOfLevel().IsShowingEndOfLevelMechanicScreen()) co_await NextFrame();
}

// Who has won has won with the time that is left.
bool TimedGameManager::IsClockHeld() const {
  const Ref<StageProgression> stages = StageProgression::Instance();
  // A held clock isn't a paused match: GatherSecond keeps waiting while the clock is held, but
  // returns when the match is paused.
  return TimerIsPaused || IsDecided() || (stages && stages->IsFinishingStage());
}

Routine TimedGameManager::GatherSecond() {
  const bool isSlowed = ABTestLoader::GetRemoteConfig<GamePlayConfig>()->ApplySlowTimeWhenFrameRateDropsFix;
  while ((m_gathered < 1 || IsClockHeld()) && !Session().GameIsPaused() && !Session().HasGameEnded) {
    co_await NextFrame();
    // Asked again because the hold or pause may have begun during the wait. With the setting on, a
    // frame of 0.5 seconds counts as 0.1 only, so the clock falls behind real time below ten
    // frames a second.
    if (!IsClockHeld() && !Session().GameIsPaused()) m_gathered += isSlowed ? std::min(Time::unscaledDelta, 0.1f) : Time::delta;
  }
  co_await Reach(Moment::Late);  // what is eaten in this frame still counts
}

bool TimedGameManager::TakeSecond() {
  if (m_gathered < 1 || IsClockHeld() || Session().GameIsPaused()) return false;
  // The remainder is kept, so that the clock doesn't drift: 1.03 gathered leaves 0.03 for the next
  // second.
  m_gathered -= 1;
  return true;
}

void TimedGameManager::Tick() {
  GameSessionService& session = Session();
  // Once the end-of-level mechanic has started, the time left still falls but the elapsed time
  // stands still.
  if (!EndOfLevel().HasStarted()) CountElapsedSecond();
  session.SetGameTimeLeft(session.GameTimeLeft - 1);
  session.FireGameTickEvent(session.TimeSinceStartOfTheGameInSeconds, session.GameTimeLeft);
  EndOfLevel().OnGameTick();
  const int left = session.GameTimeLeft;
  const bool hasJustBegun = session.TimeSinceStartOfTheGameInSeconds < 10;  // who has seen how much time there is needs no reminder
  // With 65 seconds at the start, 60 is passed over because only five have elapsed, while 30 is
  // announced. The alerts from 10 down don't depend on the elapsed time.
  const bool isAlert = ((left == 60 || left == 30) && !hasJustBegun) || left == 10 || (left >= 1 && left <= 5);
  if (isAlert && !(IsHalfTimeEnabled() && IsSilent(left)) && Hud()) Hud()->AlertRemainingTime(left);
}

// Uses the service unchecked, so ask IsHalfTimeEnabled first, as Tick does. With a break at 30 and
// a countdown of 3, the seconds from 33 to 30 are silent, both ends included.
bool TimedGameManager::IsSilent(int secondsLeft) const {
  const int countdown = ServiceLocator::GetSceneService<HalfTimeService>()->CountdownSeconds();
  return std::ranges::any_of(m_halfTimes, [&](int at) { return secondsLeft >= at && secondsLeft <= at + countdown; });
}

Routine TimedGameManager::RunOutOfTime() {
  Session().PauseGame(true);
  co_await WaitForLastBites();
  // The match stays paused only if there is still less than a second left; otherwise it resumes
  // and RunClock counts on.
  Session().PauseGame(Session().GameTimeLeft < 1);  // a sandglass may have fallen in
}

Routine TimedGameManager::WaitForLastBites() {
  constexpr float Patience = 3;  // something may be stuck
  Ptr<PowerupsService> powerUps;
  ServiceLocator::TryGetSceneService(powerUps);
  const auto isSwallowing = [this] {
    const auto& bites = CurrentHole()->references.fallingObjectTrigger->SwallowingFoBehaviours();
    return std::ranges::any_of(bites, [](const Ref<FallingObjectBehaviour>& bite) { return bite && !bite->IsDestroyed(); });
  };
  for (float waited = 0; !Session().HasGameEnded; waited += Time::delta) {
    // Patience limits the wait for swallowing only. A power-up under way is waited for until it is
    // done or the match has ended.
    const bool isToCome = (waited < Patience && isSwallowing()) || (powerUps && powerUps->IsOneUnderWay());
    if (!isToCome) co_return;
    co_await NextFrame();
  }
}

// ---- The breaks

bool TimedGameManager::IsHalfTimeEnabled() const {
  Ptr<HalfTimeService> breaks;
  // The order matters: breaks is filled by the third condition and used by the fourth.
  return !Session().HasGameEnded && !IsDecided() && ServiceLocator::TryGetSceneService(breaks) && breaks->IsHalfTimeEnabled();
}

// Whole seconds, rounded down: 121 gives one break at 60.
std::vector<int> TimedGameManager::HalfTimes() const { return {Session().GameTimeLeft / 2}; }

void TimedGameManager::ShowBreak() {
  GameSessionService& session = Session();
  while (!m_halfTimes.empty() && session.GameTimeLeft < m_halfTimes.front())
    m_halfTimes.erase(m_halfTimes.begin());  // its moment has passed
  // The flag is used up even if no break is left. With 50 seconds left, a break is put at 50 and
  // the clock set to 56, which leaves six seconds to count down. The list stays descending, since
  // passed breaks have just been removed.
  if (std::exchange(ForcedMatch::FORCE_HALF_TIME, false) && !m_halfTimes.empty()) {
    m_halfTimes.insert(m_halfTimes.begin(), session.GameTimeLeft);
    session.SetGameTimeLeft(session.GameTimeLeft + 6);
  }
  const Ptr<HalfTimeService> breaks = ServiceLocator::GetSceneService<HalfTimeService>();
  if (m_halfTimes.empty() || session.GameTimeLeft > m_halfTimes.front() + breaks->CountdownSeconds())
    return breaks->HideHalfTime(false);  // a sandglass may have fallen in while it was counted down
  const int secondsUntilBreak = session.GameTimeLeft - m_halfTimes.front();
  // Removed as it begins, so that no later pass can start the same break again.
  if (secondsUntilBreak == 0) m_halfTimes.erase(m_halfTimes.begin());
  AnnounceBreak(secondsUntilBreak);
}

// Called in each pass within the countdown, not just at the break itself; only 0 stops the match.
void TimedGameManager::AnnounceBreak(int secondsUntilBreak) {
  GameSessionService& session = Session();
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  const Ref<Hole> player = CurrentHole();
  const Ref<RankManager> ranks = FindFirst<RankManager>();
  if (player)
    AnalyticsController::HalfTimeTriggered(float(player->Points), KillCount, ranks ? ranks->CachedRank : 0,
                                           modes ? GameModeManager::GetModeId(modes->CurrentGameMode()) : "", session.HalfTimeNumber);
  if (secondsUntilBreak == 0) {
    session.PauseGame(true);
    PauseAllBots();
    AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType::InGameInterval);
    TrackPerformance(CustomPerformanceTrackingType::InGameHalfTime, "halftime_");
    OptimizationCustomEventTrackerWrapper::TrackHalfTimeStart();
    TrackFunnel("half_time_started_{0:00}");
  }
  ServiceLocator::GetSceneService<HalfTimeService>()->ShowHalfTime(secondsUntilBreak);
}

void TimedGameManager::HalfTimeDone() {
  AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType::InGameHalfTime);
  // The match may have ended during the break. Its measurement is stopped either way, but the
  // state and the pause must then be left alone.
  if (Session().HasGameEnded) return;
  GameStateController::SetState(GameStateLegacy::Gameplay);
  Session().PauseGame(false);
  ++Session().HalfTimeNumber;
  TrackPerformance(CustomPerformanceTrackingType::InGameInterval, "quarter_");
  OptimizationCustomEventTrackerWrapper::TrackHalfTimeEnd();
  TrackFunnel("half_time_ended_{0:00}");
}

}  // namespace game

/*
 * Three sources of time for a countdown. RealTime keeps a target moment and subtracts the present
 * from it, while EngineTime keeps a number that shrinks by the differences passed to Update.
 * GameTimeLeft inherits that number but follows the match's count, so a raised count raises it
 * too.
 */
#include "game/ui/TimerViewStrategy.h"

#include "engine/base/Time.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"

namespace game {

DateTime TimerViewStrategy_RealTime::Now() const { return m_timeService ? m_timeService->CurrentDateTimeUtc() : DateTime::UtcNow(); }
void TimerViewStrategy_RealTime::Start(double seconds) { m_targetTimestampUTC = Now() + Duration::FromSeconds(seconds); }
void TimerViewStrategy_RealTime::Pause() {
  LogChannels::UI.LogError("TimerViewStrategy_RealTime does not support pausing, will be ignored.");
}
double TimerViewStrategy_RealTime::GetRemainingTime() const { return (m_targetTimestampUTC - Now()).Seconds(); }
// Only sets the pace of the ticks; the remaining time comes from the target moment, so Update has
// nothing to do.
int64_t TimerViewStrategy_RealTime::GetCurrentWholeSeconds() const { return int64_t(Time::Real()); }
void TimerViewStrategy_RealTime::AddTime(double seconds) { m_targetTimestampUTC = m_targetTimestampUTC + Duration::FromSeconds(seconds); }

void TimerViewStrategy_EngineTime::Start(double seconds) {
  m_remainingSeconds = seconds;
  m_isPaused = false;
}
int64_t TimerViewStrategy_EngineTime::GetCurrentWholeSeconds() const { return int64_t(Time::now); }

TimerViewStrategy_GameTimeLeft::TimerViewStrategy_GameTimeLeft()
    : m_gameSessionService(ServiceLocator::GetSceneService<GameSessionService>()) {}
int64_t TimerViewStrategy_GameTimeLeft::GetCurrentWholeSeconds() const {
  // Without the service the count stays 0, so no change is seen and no tick follows the first.
  return m_gameSessionService ? m_gameSessionService->GameTimeLeft : 0;
}

}  // namespace game

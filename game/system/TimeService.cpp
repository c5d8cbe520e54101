/*
 * Keeps a UTC and a local clock, set by providers and carried on between fetches by real elapsed
 * time. Setup() must come first: it takes the providers and, if the service is enabled, attaches
 * the engine events that move the clocks, fetch at intervals and fetch again on resume. Readings
 * use these clocks only while the service is enabled and the matching fetch has succeeded,
 * otherwise the device's clock. The developers' offset is added to either reading and is never
 * part of the clocks.
 */
#include "game/system/TimeService.h"

#include <ctime>

#include "engine/base/Culture.h"
#include "engine/base/Json.h"
#include "engine/base/Raised.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/scene/PerRun.h"
#include "game/core/LogChannels.h"
#include "game/core/SerializableDateTime.h"
#include "game/core/ServiceLocator.h"
#include "game/system/EngineEventsService.h"
#include "sdk/AnalyticsManager.h"

namespace game {

TimeZone TimeZone::Local() {
  tzset();
  // tzname[0] is the standard-time name, even in summer. The function marks the ticks as UTC
  // first, whatever kind it is given, because ToLocal() has to convert from UTC.
  return {tzname[0], [](DateTime utc) { return DateTime(utc.Ticks(), DateTime::Kind::Utc).ToLocal(); }};
}

Ptr<ITimeService> TimeServiceStaticProvider::TimeService() {
  static auto& s_timeService = *new PerRun<Ptr<ITimeService>>;
  // Until a global locator exists this gives null and looks again at the next call; a service once
  // found is kept.
  if (!*s_timeService && ServiceLocator::Global()) *s_timeService = ServiceLocator::Global()->Get<ITimeService>();
  return *s_timeService;
}

void TimeService::Setup(Ptr<IUTCTimeProviderService> utcTimeProviderService, Ptr<ITimeZoneProviderService> timeZoneProviderService,
                        Ptr<EngineEventsService> engineEventsService, bool enabledByConfig, float intervalSecondsToFetchSuccessServerTime,
                        float intervalSecondsToFetchFailServerTime, std::string utcProviderName) {
  m_utcTimeProviderService = std::move(utcTimeProviderService);
  m_timeZoneProviderService = std::move(timeZoneProviderService);
  m_engineEventsService = std::move(engineEventsService);
  m_utcProviderName = std::move(utcProviderName);
  m_intervalSecondsToFetchSuccessServerTime = intervalSecondsToFetchSuccessServerTime;
  m_intervalSecondsToFetchFailServerTime = intervalSecondsToFetchFailServerTime;
  m_currentDateTimeUtc = DateTime::UtcNow();
  m_currentTimeZone = TimeZone::Local();
  m_currentDateTimeLocal = DateTime::Now();
  // Without this the first OnUpdate() would add all the seconds since startup to clocks that
  // already show the present.
  m_referenceSecondsSinceStartup = Time::Real();
  m_cheatOffset = Duration::FromSeconds(Preferences::GetInt(PLAYER_PREFS_KEY_TIME_OFFSET));
  const auto stored = Preferences::Find(PLAYER_PREFS_KEY_ENABLE_TIME_SERVICE);
  // The configuration wins over the stored switch; the preference is written only when it is
  // absent or differs.
  if (stored && *stored == Preferences::Value(int32_t(enabledByConfig))) {
    m_enabled = enabledByConfig;
    ManageListeners(m_enabled);
  } else {
    EnableService(enabledByConfig);
  }
}

TimeService::TimeService() {
  // The static hook may outlive this object, so it checks its Ref: once the service is gone, the
  // time comes from the device's clock.
  SerializableDateTime::currentDateTimeUtc = [self = Ref<TimeService>(this)] {
    return self ? self->CurrentDateTimeUtc() : DateTime::UtcNow();
  };
}

void TimeService::Dispose() { ManageListeners(false); }

void TimeService::EnableService(bool enable) {
  m_enabled = enable;
  Preferences::Set(PLAYER_PREFS_KEY_ENABLE_TIME_SERVICE, int32_t(enable));
  ManageListeners(enable);
}

void TimeService::ManageListeners(bool add) {
  // Enabling twice must not subscribe twice. Without an events service the flag stays as it is, so
  // that Setup() can still attach later.
  if (add == m_listenersAdded || !m_engineEventsService) return;
  m_listenersAdded = add;
  if (add) {
    m_engineEventsService->OnUpdate.Add(this, &TimeService::OnUpdate);
    m_engineEventsService->OnTimedUpdate.Add(this, &TimeService::OnTimedUpdate);
    m_engineEventsService->OnApplicationPause.Add(this, &TimeService::OnApplicationPause);
  } else {
    m_engineEventsService->OnUpdate.RemoveAll(this);
    m_engineEventsService->OnTimedUpdate.RemoveAll(this);
    m_engineEventsService->OnApplicationPause.RemoveAll(this);
  }
}

// ---- Readings

DateTime TimeService::CurrentDateTimeUtc() const {
  return (m_enabled && m_utcTimeReliable ? m_currentDateTimeUtc : DateTime::UtcNow()) + m_cheatOffset;
}

DateTime TimeService::CurrentDateTimeLocal() const {
  return (m_enabled && m_localTimeReliable ? m_currentDateTimeLocal : DateTime::Now()) + m_cheatOffset;
}

int64_t TimeService::CurrentUnixTimeSeconds() const { return (CurrentDateTimeUtc() - DateTime(1970, 1, 1)).ticks / 10'000'000; }

std::string TimeService::CurrentDateTimeLocalToString() const { return CurrentDateTimeLocal().Text("G", Culture::Invariant()); }
std::string TimeService::CurrentDateTimeUtcToString() const { return CurrentDateTimeUtc().Text("G", Culture::Invariant()); }

// ---- Going on with the time, and asking anew

void TimeService::OnUpdate() {
  const double now = Time::Real();
  // Adds only the time since the last update: with the reference at 100.0 and now at 100.5, both
  // clocks gain 0.5 s and the reference becomes 100.5.
  const double elapsed = now - std::exchange(m_referenceSecondsSinceStartup, now);
  m_realElapsedSecondsOnTick = float(elapsed);
  m_currentDateTimeUtc = m_currentDateTimeUtc + Duration::FromSeconds(elapsed);
  m_currentDateTimeLocal = m_currentDateTimeLocal + Duration::FromSeconds(elapsed);
}

void TimeService::OnTimedUpdate() {
  const double elapsed = Time::Real() - m_timeLastTimeSynchronized;
  const bool isUnsure = !m_utcTimeReliable || !m_localTimeReliable;
  // The first call fetches at once, as 0 means never tried. After that a sure clock waits for the
  // success interval, an unsure one for whichever is shorter: with 600 and 30 it asks again after
  // 30 s.
  if (m_timeLastTimeSynchronized == 0 || elapsed >= m_intervalSecondsToFetchSuccessServerTime ||
      (isUnsure && elapsed >= m_intervalSecondsToFetchFailServerTime))
    Start(FetchServerTime());
}

void TimeService::OnApplicationPause(bool paused) {
  if (!paused) Start(FetchServerTime());
}

Task<> TimeService::FetchServerTime() {
  if (m_fetchingServerTime || !m_utcTimeProviderService) co_return;
  const Raised raised(m_fetchingServerTime);
  // Set before the wait, so the intervals run from the start of an attempt, and failed attempts
  // count too.
  m_timeLastTimeSynchronized = Time::Real();

  const Response<DateTime> utc = co_await m_utcTimeProviderService->FetchTime();
  // On failure the clock and its flag stay as they were, so an earlier good answer goes on
  // counting.
  if (utc.Success()) {
    m_utcTimeReliable = true;
    m_currentDateTimeUtc = utc.data;
  }
  const Response<TimeZone> zone = co_await m_timeZoneProviderService->FetchTimeZone();
  if (zone.Success()) {
    m_currentTimeZone = zone.data;
    m_localTimeReliable = true;
    // Built from the running clock, not from utc.data: updates may have moved it on during the
    // second wait, and it has a value even if the UTC fetch failed.
    m_currentDateTimeLocal = zone.data.FromUtc(m_currentDateTimeUtc);
  }
  auto word = [](bool success) { return success ? "True" : "False"; };
  LogChannels::Tech.LogDebug(std::string("[TimeService] FetchServerTime: TimeServerResponse success? ") + word(utc.Success()) + " " +
                             (utc.Success() ? "[" + CurrentDateTimeUtcToString() + "]" : "") + ", TimeZoneResponse success? " +
                             word(zone.Success()) + " " +
                             (zone.Success() ? zone.data.DisplayName + " [" + CurrentDateTimeLocalToString() + "]" : ""));
  SendAnalyticsContext();
  m_reliableTimeFetched = true;
}

void TimeService::SendAnalyticsContext() const {
  auto send = [](const char* key, std::string value) { sdk::AnalyticsManager::SetContext(key, std::move(value), {"performance_metrics"}); };
  send("client_time", DateTime::UtcNow().Text("o", Culture::Invariant()));
  send("remote_provided_time", CurrentDateTimeUtc().Text("o", Culture::Invariant()));
  send("remote_time_provider", m_utcProviderName);
}

// ---- The developers' offset

void TimeService::SetCheatTimeOffset(DateTime target) {
  // Takes the old offset out first so that offsets don't add up: at a real 12:00 shown as 13:00, a
  // target of 15:00 gives 15 - (13 - 1) = 3 hours.
  m_cheatOffset = target - (CurrentDateTimeUtc() - m_cheatOffset);
  Preferences::Set(PLAYER_PREFS_KEY_TIME_OFFSET, int32_t(m_cheatOffset.Seconds()));
  Start(FetchServerTime());
}

void TimeService::ResetCheatTimeOffset() {
  m_cheatOffset = {};
  Start(FetchServerTime());
  Preferences::Delete(PLAYER_PREFS_KEY_TIME_OFFSET);
}

}  // namespace game

/*
 * Declares a clock whose readings, setup, switch and developers' offset are reached through
 * separate interfaces. The readings combine the switch, one reliability flag per clock and the
 * offset, while private event handlers move the clocks and start the fetches.
 */
#pragma once
#include "game/system/ITimeService.h"

namespace game {

class TimeService : public Object, public ITimeService, public ITimeServiceInitializer, public ITimeOffsetProvider {
public:
  static constexpr const char* PLAYER_PREFS_KEY_ENABLE_TIME_SERVICE = "EnableTimeService";
  static constexpr const char* PLAYER_PREFS_KEY_TIME_OFFSET = "TimeOffset";

  TimeService();
  void Setup(Ptr<IUTCTimeProviderService>, Ptr<ITimeZoneProviderService>, Ptr<EngineEventsService>, bool enabledByConfig,
             float intervalSecondsToFetchSuccessServerTime, float intervalSecondsToFetchFailServerTime,
             std::string utcProviderName) override;
  void Dispose() override;
  void EnableService(bool enable) override;
  void SetCheatTimeOffset(DateTime target) override;
  void ResetCheatTimeOffset() override;
  // Returns at once while another fetch is waiting, or before Setup() has given a provider.
  Task<> FetchServerTime();

  bool Enabled() const override { return m_enabled; }
  bool UtcTimeReliable() const override { return m_utcTimeReliable; }
  bool LocalTimeReliable() const override { return m_localTimeReliable; }
  bool ReliableTimeFetched() const override { return m_reliableTimeFetched; }
  // A service that is off has nothing to wait for; one that is on must first finish a fetch.
  bool IsTimeValidEnough() const override { return !m_enabled || m_reliableTimeFetched; }
  float RealElapsedSecondsOnTick() const override { return m_realElapsedSecondsOnTick; }
  DateTime CurrentDateTimeUtc() const override;
  DateTime CurrentDateTimeLocal() const override;
  int64_t CurrentUnixTimeSeconds() const override;
  std::string CurrentDateTimeLocalToString() const override;
  std::string CurrentDateTimeUtcToString() const override;
  TimeZone CurrentTimeZone() const override { return m_currentTimeZone; }

private:
  void ManageListeners(bool add);
  void OnUpdate();
  void OnTimedUpdate();
  void OnApplicationPause(bool paused);
  void SendAnalyticsContext() const;

  // The two time flags go up at their provider's first success and never come down again.
  bool m_enabled = false, m_utcTimeReliable = false, m_localTimeReliable = false, m_reliableTimeFetched = false;
  bool m_listenersAdded = false, m_fetchingServerTime = false;
  float m_realElapsedSecondsOnTick = 0, m_intervalSecondsToFetchSuccessServerTime = 0, m_intervalSecondsToFetchFailServerTime = 0;
  TimeZone m_currentTimeZone = TimeZone::Local();
  Ptr<IUTCTimeProviderService> m_utcTimeProviderService;
  Ptr<ITimeZoneProviderService> m_timeZoneProviderService;
  Ptr<EngineEventsService> m_engineEventsService;
  std::string m_utcProviderName;
  // Kept without the offset, which the readings add. While the listeners are detached both stand
  // still, then catch up in one OnUpdate().
  DateTime m_currentDateTimeUtc, m_currentDateTimeLocal;
  Duration m_cheatOffset;
  double m_referenceSecondsSinceStartup = 0, m_timeLastTimeSynchronized = 0;  // 0: never
};

}  // namespace game

#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Task.h"
#include "game/core/IService.h"

namespace game {

class EngineEventsService;

struct TimeZone {
  std::string DisplayName;
  DateTime (*FromUtc)(DateTime utc) = nullptr;
  static TimeZone Local();  // the device's
};

// The clock for all that must not follow a changed device clock. Until a server has answered, and while it is off, it is the device's.
struct ITimeService : virtual IService {
  virtual bool Enabled() const = 0;
  virtual bool UtcTimeReliable() const = 0;      // a server has answered once
  virtual bool LocalTimeReliable() const = 0;    // the time zone is known
  virtual bool ReliableTimeFetched() const = 0;  // one round has ended, however it went
  virtual bool IsTimeValidEnough() const = 0;    // whatever must not start at a wrong time waits for it
  virtual float RealElapsedSecondsOnTick() const = 0;
  virtual DateTime CurrentDateTimeLocal() const = 0;
  virtual DateTime CurrentDateTimeUtc() const = 0;
  virtual int64_t CurrentUnixTimeSeconds() const = 0;
  virtual std::string CurrentDateTimeLocalToString() const = 0;
  virtual std::string CurrentDateTimeUtcToString() const = 0;
  virtual TimeZone CurrentTimeZone() const = 0;
  virtual void EnableService(bool enable) = 0;
};

template <class T> struct Response {
  std::string error;  // empty: it went well
  T data{};
  bool Success() const { return error.empty(); }
};

struct IUTCTimeProviderService : virtual IService {
  virtual Task<Response<DateTime>> FetchTime() = 0;
};

struct ITimeZoneProviderService : virtual IService {
  virtual Task<Response<TimeZone>> FetchTimeZone() = 0;
};

struct ITimeServiceInitializer : virtual IService {
  virtual void Setup(Ptr<IUTCTimeProviderService>, Ptr<ITimeZoneProviderService>, Ptr<EngineEventsService>, bool enabledByConfig,
                     float intervalSecondsToFetchSuccessServerTime, float intervalSecondsToFetchFailServerTime,
                     std::string utcProviderName) = 0;
};

struct ITimeOffsetProvider : virtual IService {  // for developers
  virtual void SetCheatTimeOffset(DateTime target) = 0;
  virtual void ResetCheatTimeOffset() = 0;
};

struct TimeServiceStaticProvider {
  static Ptr<ITimeService> TimeService();  // for code that has no container at hand
};

}  // namespace game

#pragma once
#include "game/system/ITimeService.h"
#include "game/system/RemoteConfig.h"

namespace game {

enum class UTCProviderType { Device, Quenzo, Postman, TimeAPI };

struct TimeProviderConfig : RemoteConfig {
  UTCProviderType ProviderType = UTCProviderType::Device;  // of this one the clock needs no help: it is off
  float IntervalSecondsFetchSuccessServerTime = 0, IntervalSecondsFetchFailureServerTime = 0;
  void Describe(Fields&) override;
};

Ptr<IUTCTimeProviderService> CreateUTCTimeProviderService(UTCProviderType);  // none: there is no such one

// Asks a server for the time. What can't be read is an error, never a date.
class WebTimeProviderService : public Object, public IUTCTimeProviderService {
public:
  Task<Response<DateTime>> FetchTime() override;
  void Dispose() override {}

  virtual std::string Url() const = 0;
  virtual bool TryRead(const std::string& body, DateTime& utc) const = 0;  // may throw
};

class DeviceUTCTimeProviderService : public Object, public IUTCTimeProviderService {
public:
  Task<Response<DateTime>> FetchTime() override;
  void Dispose() override {}
};

class QuenzoUTCTimeProviderService : public WebTimeProviderService {
public:
  std::string Url() const override;
  bool TryRead(const std::string& body, DateTime& utc) const override;
};

class PostmanUTCTimeProviderService : public WebTimeProviderService {
public:
  std::string Url() const override;
  bool TryRead(const std::string& body, DateTime& utc) const override;
};

class TimeApiUTCTimeProviderService : public WebTimeProviderService {
public:
  std::string Url() const override;
  bool TryRead(const std::string& body, DateTime& utc) const override;
};

class DeviceTimeZoneProviderService : public Object, public ITimeZoneProviderService {
public:
  Task<Response<TimeZone>> FetchTimeZone() override;
  void Dispose() override {}
};

}  // namespace game

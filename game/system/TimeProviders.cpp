/*
 * Supplies the UTC time and the time zone that the time service sets its clocks by. A factory
 * picks the source, either the device's own clock or one of three web servers. The servers share
 * one fetch, which gets the URL from the subclass, sends the request and hands the body back to
 * the subclass to read; failures on that path come back as error text. Hosts come from a settings
 * file, and a server without a host is never asked.
 */
#include "game/system/TimeProviders.h"

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "engine/device/Http.h"
#include "engine/scene/ContentFile.h"

namespace game {

struct TimeServers {  // content/settings/TimeServers.json: hosts; empty: none is run
  std::string quenzo, postman, timeApi;
  void Describe(Fields& fields) { fields(NAMED(quenzo))(NAMED(postman))(NAMED(timeApi)); }
};

static TimeServers Servers() {
  TimeServers servers;
  FromJson(Content::ReadJson("settings/TimeServers"), servers);
  return servers;
}

static std::string UrlAt(const std::string& host, const char* path) { return host.empty() ? "" : "https://" + host + path; }

Ptr<IUTCTimeProviderService> CreateUTCTimeProviderService(UTCProviderType type) {
  switch (type) {
    case UTCProviderType::Device:
      return Make<DeviceUTCTimeProviderService>();
    case UTCProviderType::Quenzo:
      return Make<QuenzoUTCTimeProviderService>();
    case UTCProviderType::Postman:
      return Make<PostmanUTCTimeProviderService>();
    case UTCProviderType::TimeAPI:
      return Make<TimeApiUTCTimeProviderService>();
  }
  // Reached only by a value outside the enum; the caller then gets no provider.
  return {};
}

Task<Response<DateTime>> WebTimeProviderService::FetchTime() {
  const std::string url = Url();
  if (url.empty()) co_return Response<DateTime>{"no time server is set"};
  const HttpAnswer answer = co_await Http::Get(url);
  if (answer.result != HttpAnswer::Result::Success) co_return Response<DateTime>{answer.error.empty() ? "no answer" : answer.error};
  Response<DateTime> response;
  // Json::parse, at and get throw on malformed text, a missing key or a wrong type; caught here,
  // they become the response's error like the other failures.
  try {
    if (!TryRead(answer.body, response.data)) response.error = "no time in the answer";
  } catch (const std::exception& error) {
    response.error = error.what();
  }
  co_return response;
}

std::string QuenzoUTCTimeProviderService::Url() const { return UrlAt(Servers().quenzo, ":7350/v2/server_time"); }
std::string PostmanUTCTimeProviderService::Url() const { return UrlAt(Servers().postman, "/time/now"); }
std::string TimeApiUTCTimeProviderService::Url() const { return UrlAt(Servers().timeApi, "/api/time/current/zone?timeZone=UTC"); }

bool QuenzoUTCTimeProviderService::TryRead(const std::string& body, DateTime& utc) const {
  const int64_t seconds = Json::parse(body).at("epoch_seconds").get<int64_t>();
  if (seconds <= 0) return false;
  // A tick is 100 ns, so 5 seconds become 50,000,000 ticks after the epoch.
  utc = DateTime(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc) + Duration{seconds * 10'000'000};
  return true;
}

static bool ReadUtc(const std::string& text, const char* pattern, DateTime& utc) {
  if (!DateTime::TryParse(text, pattern, utc)) return false;
  // Keeps the parsed ticks and only marks them as UTC, so the time isn't shifted by the device's
  // zone.
  utc = DateTime(utc.Ticks(), DateTime::Kind::Utc);
  return true;
}

bool PostmanUTCTimeProviderService::TryRead(const std::string& body, DateTime& utc) const {
  return ReadUtc(body, "ddd, dd MMM yyyy HH:mm:ss 'GMT'", utc);
}

bool TimeApiUTCTimeProviderService::TryRead(const std::string& body, DateTime& utc) const {
  return ReadUtc(Json::parse(body).at("dateTime").get<std::string>(), "yyyy-MM-ddTHH:mm:ss.fffffff", utc);
}

Task<Response<DateTime>> DeviceUTCTimeProviderService::FetchTime() {
  // Answers a frame later, so even the device's clock replies asynchronously, as a server does.
  co_await NextFrame();
  co_return Response<DateTime>{"", DateTime::UtcNow()};
}

Task<Response<TimeZone>> DeviceTimeZoneProviderService::FetchTimeZone() {
  co_await NextFrame();
  co_return Response<TimeZone>{"", TimeZone::Local()};
}

void TimeProviderConfig::Describe(Fields& f) {
  f(NAMED(ProviderType))(NAMED(IntervalSecondsFetchSuccessServerTime))(NAMED(IntervalSecondsFetchFailureServerTime));
}

}  // namespace game

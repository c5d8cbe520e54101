/*
 * Finds a country code and hands it to a callback. Without a provider or an address to ask, Get
 * answers at once with the device's country; otherwise Ask waits for the web answer, and the
 * callback runs later.
 */
#include "game/player/CountryCodeProvider.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"

namespace game {

struct WebCountryData {
  std::string country, countryCode;
  void Describe(Fields& f) { f(NAMED(country))(NAMED(countryCode)); }
};

// Accepts exactly two capital letters: "FR" passes, while "fr", "FRA" and an answer that can't be
// parsed give DEFAULT_CODE. The check comes after the catch because a failed parse may leave the
// data empty or half filled.
static std::string CodeIn(const std::string& answer) {
  WebCountryData data;
  try {
    FromJson(ParseJson(answer), data);
  } catch (const std::exception&) {  // whoever answers is outside
  }
  const std::string& code = data.countryCode;
  auto isLetter = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
  return code.size() == 2 && isLetter(code[0]) && isLetter(code[1]) ? code : CountryCodeProvider::DEFAULT_CODE;
}

void CountryCodeProvider::Describe(Fields& f) { f(NAMED(GEOLOCATION_URL)); }

void CountryCodeProvider::Get(std::function<void(const std::string& code)> callback) {
  const Ref<CountryCodeProvider> provider = Instance();
  if (!provider || provider->GEOLOCATION_URL.empty()) return callback(Device::country);
  Start(provider->Ask(std::move(callback)));
}

Task<> CountryCodeProvider::Ask(std::function<void(const std::string&)> callback) {
  const HttpAnswer answer = co_await Http::Get(GEOLOCATION_URL);
  const bool failed = answer.result != HttpAnswer::Result::Success;
  if (failed) Log::Write(LogType::Error, Format("Request error [{0}, {1}]", GEOLOCATION_URL, answer.error));
  callback(failed ? DEFAULT_CODE : CodeIn(answer.body));
}

}  // namespace game

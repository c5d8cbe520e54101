/*
 * Finds a country's flag by its code, or a random one among the countries that allow it, and
 * otherwise warns and gives the default flag.
 */
#include "game/core/CountryFlagsModel.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace game {

void CountryFlagsModel::Describe(Fields& fields) { fields(NAMED(DefaultFlag))(NAMED(Countries)); }

Ref<Sprite> CountryFlagsModel::GetCountryFlag(std::string_view code) const {
  for (const CountrySettings& country : Countries) {
    // Case doesn't count, so "us" finds "US". An empty code matches nothing, not even a country
    // without a code.
    if (code.empty() || ToLower(country.Code) != ToLower(code)) continue;
    if (country.Flag) return country.Flag;
    // The first match decides: if it has no flag, later countries with the same code aren't tried.
    break;
  }
  Log::Write(LogType::Warning, "Failed to find a country flag with code: " + std::string(code));
  return DefaultFlag;
}

Ref<Sprite> CountryFlagsModel::GetRandomCountryFlag() const {
  std::vector<const CountrySettings*> candidates;
  for (const CountrySettings& country : Countries)
    if (country.Randomizable) candidates.push_back(&country);
  // Looks the flag up by code again, which also covers a chosen country without a flag.
  if (!candidates.empty()) return GetCountryFlag(candidates[engine::Random::Range(0, int(candidates.size()))]->Code);
  Log::Write(LogType::Warning, "CountriesFlagsStorage is empty or there are no randomizable countries!");
  return DefaultFlag;
}

void CountrySettings::Describe(Fields& fields) { fields(NAMED(Name))(NAMED(Code))(NAMED(Flag))(NAMED(Randomizable)); }

}  // namespace game

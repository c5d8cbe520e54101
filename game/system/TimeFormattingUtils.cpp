/*
 * Turns a number of seconds into text such as "2:05" or "1h 5s". FormatTime rounds to whole
 * seconds, splits them over the units from the chosen precision down, drops leading zero units
 * where allowed, and then writes up to numFields of them as digits or with words. Localize
 * supplies the words from the global LocalizationService, or short built-in ones when there is
 * none. The Units table ties these together: its order must match the Precision values used as its
 * index.
 */
#include "game/system/TimeFormattingUtils.h"

#include <unicode/unistr.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/ui/Font.h"
#include "game/core/ServiceLocator.h"
#include "game/system/LocalizationService.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

struct Unit {
  uint64_t seconds;
  const char* key;
  const char* otherwise;  // without translations
};
// A month is 28 days here, exactly four weeks, so after months are split off the weeks field runs
// from 0 to 3.
static constexpr Unit Units[] = {{31536000, "TXT_TIME_YEAR", "y"}, {2419200, "TXT_TIME_MONTH", "mth"}, {604800, "TXT_TIME_WEEK", "w"},
                                 {86400, "TXT_TIME_DAY", "d"},     {3600, "TXT_TIME_HOUR", "h"},       {60, "TXT_TIME_MINUTE", "m"},
                                 {1, "TXT_TIME_SECOND", "s"}};

static bool IsAbbreviated(TimeFormattingUtils::Format format) {
  return format == TimeFormattingUtils::Format::Abbreviations || format == TimeFormattingUtils::Format::AbbreviationsWithoutZeroValues;
}
static bool IsShort(TimeFormattingUtils::Format format) {
  return format == TimeFormattingUtils::Format::ShortWords || format == TimeFormattingUtils::Format::ShortWordsWithoutZeroValues;
}
static bool SkipsZeros(TimeFormattingUtils::Format format) {
  return format == TimeFormattingUtils::Format::WordsWithoutZeroValues ||
         format == TimeFormattingUtils::Format::AbbreviationsWithoutZeroValues ||
         format == TimeFormattingUtils::Format::ShortWordsWithoutZeroValues;
}

std::string TimeFormattingUtils::Localize(Precision unit, Format format, bool plural) {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  const Unit& named = Units[int(unit)];
  // Without the service the format and the plural make no difference.
  if (!texts) return named.otherwise;
  std::string key = named.key;
  // Abbreviations have one key for singular and plural, "TXT_TIME_HOUR_ABBR"; the words have two,
  // and several hours in short form give "TXT_TIME_HOURS_SHORT".
  if (IsAbbreviated(format))
    key += "_ABBR";
  else
    key += std::string(plural ? "S" : "") + (IsShort(format) ? "_SHORT" : "");
  return texts->GetTranslation(key);
}

std::string TimeFormattingUtils::FormatTime(double seconds, Format format, int numFields, Precision precision, bool forcePrecision,
                                            int decimalPlaces, Precision minPrecision) {
  const double magnitude = std::abs(seconds);
  constexpr int Last = int(Precision::Seconds);
  int first = std::clamp(int(precision), 0, Last);
  std::array<uint64_t, Last + 1> values{};
  uint64_t rest = uint64_t(std::floor(magnitude + 0.5));
  for (int unit = first; unit <= Last; ++unit) {
    // The first unit takes everything above it too: 5400 seconds from minutes down are 90 minutes,
    // not 30.
    values[unit] = rest / Units[unit].seconds;
    rest %= Units[unit].seconds;
  }
  while (!forcePrecision && first < std::min(int(minPrecision), Last) && values[first] == 0) ++first;
  // Counted from the unit where the skipping stopped, so dropped zeros don't use up fields. With
  // 125 seconds, hours as precision, two fields and seconds as minPrecision, the hours are dropped
  // and Digits gives "2:05"; with forcePrecision it is "0:02".
  const int last = std::min(first + numFields - 1, Last);

  const bool isDigits = format == Format::Digits || format == Format::DigitsPadWithZeros;
  std::string text = seconds < 0 ? "-" : "";
  // The length of the sign alone, so that a minus doesn't count as a field already written.
  const size_t nothing = text.size();
  double printed = 0;  // seconds in the fields so far
  for (int unit = first; unit <= last; ++unit) {
    const uint64_t value = values[unit];
    const bool hasDecimals = decimalPlaces > 0 && unit == last;
    const double exact = (magnitude - printed) / double(Units[unit].seconds);
    printed += double(value * Units[unit].seconds);
    int padding = 0;
    // Digits leaves the leading field unpadded, while DigitsPadWithZeros pads that one too: "2:05"
    // against "02:05".
    if (isDigits && (format == Format::DigitsPadWithZeros || unit > first)) padding = unit == int(Precision::Years) ? 4 : 2;
    const std::string number = hasDecimals ? NumberFormattingUtils::FormatNumber(exact, decimalPlaces, padding, !isDigits)
                                           : NumberFormattingUtils::FormatNumber(value, padding, !isDigits);
    if (isDigits) {
      text += number;
      if (unit < last) text += unit == int(Precision::Days) ? " " : ":";
      continue;
    }
    // Keeps the last field when all before it were skipped, so that zero seconds give "0s" and not
    // an empty text.
    const bool isOnlyOne = text.size() == nothing && unit == last;
    // With hours as precision and three fields, 3605 seconds lose their zero minutes and become
    // "1h 5s" in the built-in abbreviations.
    if (value == 0 && !hasDecimals && SkipsZeros(format) && !forcePrecision && !isOnlyOne) continue;
    // Everything but 1 takes the plural, zero included.
    const std::string word = Localize(Precision(unit), format, value != 1);
    const char* blank = Font::IsWide(icu::UnicodeString::fromUTF8(word).char32At(0)) ? "" : " ";  // Chinese and Japanese write none
    if (text.size() > nothing) text += blank;
    text += number + (IsAbbreviated(format) ? "" : blank) + word;
  }
  return text;
}

}  // namespace game

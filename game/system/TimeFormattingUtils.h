#pragma once
#include <string>

namespace game {

// Durations for players: "1 hour 2 minutes", "1h 2m" or "1:02:05".
struct TimeFormattingUtils {
  enum class Precision { Years, Months, Weeks, Days, Hours, Minutes, Seconds, Count };  // a month has 28 days
  enum class Format {
    Words,
    WordsWithoutZeroValues,
    Abbreviations,
    AbbreviationsWithoutZeroValues,
    Digits,
    DigitsPadWithZeros,
    ShortWords,
    ShortWordsWithoutZeroValues
  };

  // Shows numFields units from precision on. Unless it is forced, larger units that are 0 are left out, down to minPrecision.
  static std::string FormatTime(double seconds, Format format = Format::Words, int numFields = 2, Precision precision = Precision::Years,
                                bool forcePrecision = false, int decimalPlaces = 0, Precision minPrecision = Precision::Minutes);
  static std::string ToTimeString(double seconds, Format format = Format::Words, int numFields = 2, Precision precision = Precision::Years,
                                  bool forcePrecision = false, int decimalPlaces = 0) {
    return FormatTime(seconds, format, numFields, precision, forcePrecision, decimalPlaces);
  }
  static std::string Localize(Precision unit, Format format, bool plural);  // its word
};

}  // namespace game

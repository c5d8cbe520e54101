/*
 * Offers static functions that write counts, amounts, percentages and file sizes for players.
 * Integers and doubles have separate overloads, and the type of the argument picks one. The
 * ToLocalized functions give the same results as the Format ones under other names.
 */
#pragma once
#include <concepts>
#include <cstdint>
#include <limits>
#include <string>

namespace game {

// Numbers for players, written as the device's country does. Decimals are cut, never rounded.
struct NumberFormattingUtils {
  // The order matters: each step is a factor of 1024, the values are used as step counts, and the
  // names are printed as the units.
  enum class FileSizePrecision { B, KB, MB, GB, TB, PB };

  // The second argument is the padding here but the decimals in the overload for doubles:
  // FormatNumber(5, 2) pads to "05", while FormatNumber(5.0, 2) gives "5". Values must fit in
  // int64_t.
  static std::string FormatNumber(std::integral auto number, int zeroPadding = 0, bool useThousandSeparators = true) {
    return FormatWhole(int64_t(number), zeroPadding, useThousandSeparators);
  }
  static std::string FormatNumber(double number, int decimalPlaces, int zeroPadding = 0, bool useThousandSeparators = true,
                                  bool forceDecimals = false);
  // The limits compare with the size of the number, before it is divided. As decimals are cut,
  // 999999 gives "999.9K" and never "1000K".
  static std::string FormatBigNumber(double num, int decimalPlaces = 1, double minValue = 1000,  // 1234: "1.2K"
                                     double maxSuffix = std::numeric_limits<double>::max(), bool forceDecimals = false,
                                     bool showPositivePrefix = false);
  static std::string MultiplierToPercentageIncrease(float multiplier, bool includeSign = true);  // 1.5: "+50%"
  // The whole share rather than the change: 1.5 gives "150%", where the function above gives
  // "+50%".
  static std::string MultiplierToPercentage(float multiplier, bool addPercentSymbol = true);
  // The precisions bound the unit, not the digits; equal ones force a single unit.
  static std::string FormatFileSize(int64_t bytes, int decimalPlaces = 1, int zeroPadding = 0, bool useThousandSeparators = true,
                                    bool forceDecimals = false, FileSizePrecision minPrecision = FileSizePrecision::B,
                                    FileSizePrecision maxPrecision = FileSizePrecision::PB);
  static double TruncateDecimals(double num, int decimalPlaces);
  static std::string GenerateFormattingString(int decimalPlaces, int zeroPadding, bool useThousandSeparators, bool forceDecimals);

  // As with FormatNumber, an integer's second argument is its padding.
  static std::string ToLocalizedString(std::integral auto number, int zeroPadding = 0, bool useThousandSeparators = true) {
    return FormatWhole(int64_t(number), zeroPadding, useThousandSeparators);
  }
  static std::string ToLocalizedString(double number, int decimalPlaces, int zeroPadding = 0, bool useThousandSeparators = true,
                                       bool forceDecimals = false) {
    return FormatNumber(number, decimalPlaces, zeroPadding, useThousandSeparators, forceDecimals);
  }
  static std::string ToLocalizedShortString(double num, int decimalPlaces = 1, double minValue = 1000,
                                            double maxSuffix = std::numeric_limits<double>::max(), bool forceDecimals = false,
                                            bool showPositivePrefix = false) {
    return FormatBigNumber(num, decimalPlaces, minValue, maxSuffix, forceDecimals, showPositivePrefix);
  }

private:
  // Has its own name because a call to FormatNumber with an int64_t would come back to the
  // template above and never end.
  static std::string FormatWhole(int64_t number, int zeroPadding, bool useThousandSeparators);
};

}  // namespace game

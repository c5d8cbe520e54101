/*
 * Turns numbers into text for players. The functions for big numbers, percentages and file sizes
 * first scale the value and then hand it to FormatNumber, which cuts the decimals and applies a
 * pattern from GenerateFormattingString. Whole numbers take a path of their own through
 * FormatWhole, which never turns them into a double.
 */
#include "game/system/NumberFormattingUtils.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"

namespace game {
using namespace engine;

// Two decimals with separators give "#,0.##", or "#,0.00" when decimals are forced. At least one 0
// stands before the point, so that zero isn't an empty text; a padding of 3 makes it "#,000.##".
std::string NumberFormattingUtils::GenerateFormattingString(int decimalPlaces, int zeroPadding, bool useThousandSeparators,
                                                            bool forceDecimals) {
  return std::string(useThousandSeparators ? "#," : "#") + std::string(std::max(1, zeroPadding), '0') + "." +
         std::string(std::max(0, decimalPlaces), forceDecimals ? '0' : '#');
}

double NumberFormattingUtils::TruncateDecimals(double num, int decimalPlaces) { return Truncate(num, decimalPlaces); }

std::string NumberFormattingUtils::FormatWhole(int64_t number, int zeroPadding, bool useThousandSeparators) {
  return Argument(number).Text(GenerateFormattingString(0, zeroPadding, useThousandSeparators, false));
}

std::string NumberFormattingUtils::FormatNumber(double number, int decimalPlaces, int zeroPadding, bool useThousandSeparators,
                                                bool forceDecimals) {
  const std::string pattern = GenerateFormattingString(decimalPlaces, zeroPadding, useThousandSeparators, forceDecimals);
  // Cut before formatting, so that the pattern has nothing left to round: 1.29 with one decimal
  // gives 1.2, not 1.3.
  return Argument(Truncate(number, decimalPlaces)).Text(pattern);
}

std::string NumberFormattingUtils::FormatBigNumber(double num, int decimalPlaces, double minValue, double maxSuffix, bool forceDecimals,
                                                   bool showPositivePrefix) {
  // Must stay sorted from large to small, because the loop takes the first threshold that fits.
  static constexpr std::pair<double, const char*> Suffixes[] = {{1e32, "N"}, {1e25, "S"}, {1e22, "s"}, {1e18, "Q"}, {1e15, "q"},
                                                                {1e12, "T"}, {1e9, "B"},  {1e6, "M"},  {1e3, "K"}};
  // The sign is put in front and the rest formatted as positive, so minValue applies to the size
  // alone. The prefix flag isn't passed on, which keeps "-+" from appearing.
  if (num < 0) return "-" + FormatBigNumber(-num, decimalPlaces, minValue, maxSuffix, forceDecimals);
  const char* suffix = "";
  for (const auto& [threshold, text] : Suffixes) {
    // With a maxSuffix of 1e3, 2500000 skips "M" and becomes 2,500K. Below minValue no suffix is
    // used.
    if (num < minValue || threshold > maxSuffix || threshold > num) continue;
    num /= threshold;
    suffix = text;
    break;
  }
  return (showPositivePrefix ? "+" : "") + FormatNumber(num, decimalPlaces, 0, true, forceDecimals) + suffix;
}

// Values under 1 keep two decimals, so that 0.5 doesn't turn into 0.
static std::string PercentText(double value) { return NumberFormattingUtils::FormatNumber(value, std::abs(value) < 1 ? 2 : 0); }

std::string NumberFormattingUtils::MultiplierToPercentageIncrease(float multiplier, bool includeSign) {
  const double value = double(multiplier) * 100 - 100;
  // The sign is written here and the absolute value below: 0.75 gives "-25%". Without the sign a
  // loss and a gain look alike.
  const char* sign = value < 0 ? "-" : "+";
  return (includeSign ? sign : "") + PercentText(std::abs(value)) + "%";
}

std::string NumberFormattingUtils::MultiplierToPercentage(float multiplier, bool addPercentSymbol) {
  return PercentText(double(multiplier) * 100) + (addPercentSymbol ? "%" : "");
}

std::string NumberFormattingUtils::FormatFileSize(int64_t bytes, int decimalPlaces, int zeroPadding, bool useThousandSeparators,
                                                  bool forceDecimals, FileSizePrecision minPrecision, FileSizePrecision maxPrecision) {
  double size = std::abs(double(bytes));
  int unit = 0;
  const int last = std::min(int(maxPrecision), int(FileSizePrecision::PB));
  // Divides at least up to minPrecision, then on while 1024 or more is left and a larger unit is
  // allowed: 1536 bytes become 1.5 KB, and 512 bytes with a minimum of KB become 0.5 KB.
  for (; unit < int(minPrecision) || (unit < last && size >= 1024); ++unit) size /= 1024;
  return (bytes < 0 ? "-" : "") + FormatNumber(size, decimalPlaces, zeroPadding, useThousandSeparators, forceDecimals) + " " +
         EnumName(FileSizePrecision(unit));
}

}  // namespace game

#include "game/core/TextExtensions.h"

#include <unicode/uchar.h>

namespace game {

int StringExtensions::GetDeterministicHashCode(std::string_view key) {
  const std::u16string text = ToUtf16(key);
  uint32_t h1 = 352654597, h2 = h1;
  for (size_t i = 0; i < text.size(); ++i) {
    uint32_t& hash = i % 2 ? h2 : h1;
    hash = hash * 33 ^ text[i];
  }
  return int(h1 + h2 * 1566083941u);
}

std::string StringExtensions::ReplaceWhitespaceWith(std::string_view input, char newChar) {
  std::u16string text = ToUtf16(input);
  for (char16_t& unit : text)
    if (u_isUWhiteSpace(unit)) unit = char16_t(newChar);
  return ToUtf8(text);
}

int StringExtensions::ToInt(std::string_view value, int defaultValue) {
  int number = 0;
  if (TryParse(value, number, Culture::Current())) return number;
  Log::Write(LogType::Error, "[StringExtensions] Entered value: [" + std::string(value) + "] is not a number");
  return defaultValue;
}

int IntExtensions::RoundToNextMultipleOf(int input, int number) {
  if (number == 0) return 0;
  return number * (input / number + (input % number >= 1 ? 1 : 0));
}

int IntExtensions::RoundToPreviousMultipleOf(int input, int number) { return number == 0 ? 0 : number * (input / number); }

std::string IntExtensions::OrdinalLetter(int input) { return input == 1 ? "st" : input == 2 ? "nd" : input == 3 ? "rd" : "th"; }

}  // namespace game

#pragma once
#include <string>
#include <string_view>

namespace game {

struct StringFormattingUtils {
  enum class CapitalStyle { Default, LowerCase, UpperCase, TitleCase, SentenceCase };
  static std::string SplitWords(std::string_view text, CapitalStyle capitalStyle = CapitalStyle::Default);  // "PlayerView": "Player View"
  static std::string Capitalize(std::string_view text, CapitalStyle);
  static std::string FirstLetterToUpper(std::string_view text), FirstLetterToLower(std::string_view text);
  // The same short name for the same text, always. Length 0: all of it.
  static std::string GenerateShortGuid(std::string_view baseString, int length = 0, bool removeSpecialCharacters = true);
  static std::string CleanFileName(std::string_view fileName);  // without what no file's name may hold
};

}  // namespace game

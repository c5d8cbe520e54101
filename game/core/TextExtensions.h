#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"

namespace game {
using namespace engine;

struct StringExtensions {
  static int GetDeterministicHashCode(std::string_view key);  // the same on every run and device
  static std::string ReplaceWhitespaceWith(std::string_view input, char newChar = '_');
  static int ToInt(std::string_view value, int defaultValue = 0);
  template <class T> static std::string ToStringRepresentation(const std::vector<T>& array);  // "a,b"; empty texts leave no trace
  template <class E> static bool Is(std::string_view value, E enumValue) { return value == EnumName(enumValue); }
  template <class E> static E ToEnum(std::string_view input, E defaultValue) {
    TryParseEnum(input, defaultValue);
    return defaultValue;
  }
};

struct IntExtensions {
  static int RoundToNextMultipleOf(int input, int number);
  static int RoundToPreviousMultipleOf(int input, int number);  // towards 0
  static std::string OrdinalLetter(int input);
  static std::string ToOrdinalLettered(int input) { return std::to_string(input) + OrdinalLetter(input); }
  static std::string ToOrdinalLetteredFormatted(int input, float fontSize) {
    return Format("{0}<size={1}>{2}</size>", input, fontSize, OrdinalLetter(input));
  }
};

struct DateTimeExtensions {
  static int64_t TotalMilliseconds(DateTime date) { return date.Ticks() / 10'000; }
  static int64_t TotalSeconds(DateTime date) { return date.Ticks() / 10'000'000; }
};

struct DebugUtils {
  template <class T> static std::string Join(const std::vector<T>& collection, std::string_view splitterItem) {
    std::string text;
    for (const T& item : collection) text.append(&item == collection.data() ? "" : splitterItem).append(Argument(item).Text());
    return text;
  }
  template <class T> static std::string PrintCollection(const std::vector<T>& collection, std::string_view splitterItem = ", ") {
    return "[" + Join(collection, splitterItem) + "]";
  }
  template <class K, class V> static std::string PrintDictionary(const OrderedMap<K, V>& dictionary) {
    std::string text = "{";
    for (auto [key, value] : dictionary) text += (text.size() > 1 ? "," : "") + Argument(key).Text() + "=" + Argument(value).Text();
    return text + "}";
  }
};

template <class T> std::string StringExtensions::ToStringRepresentation(const std::vector<T>& array) {
  std::string all;
  for (const T& item : array) {
    const std::string text = Argument(item).Text();
    if (!text.empty()) all += text + (&item == &array.back() ? "" : ",");
  }
  return all;
}

}  // namespace game

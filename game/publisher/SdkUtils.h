#pragma once
#include <optional>
#include <string>

#include "engine/base/Culture.h"
#include "engine/base/DateTime.h"
#include "engine/base/Json.h"

namespace game {
using namespace engine;

struct AnalyticsUtil {
  static std::string ConvertToJson(const Json& data);  // receivers want it without backslashes, and a text without quotes
};

struct DateTimeExtension {
  static std::string ToIsoFormat(DateTime, const Culture& = Culture::Get("fr-FR"));
};

struct DictionaryExtension {  // a key that is there already is an error
  static void AddIfNotNull(Json& dic, const std::string& key, const Json& value);
  template <class T> static void AddIfNotNull(Json& dic, const std::string& key, std::optional<T> number) {
    if (number) AddIfNotNull(dic, key, Json(*number));
  }
  static void AddIfNotNull(Json& dic, const std::string& key, const std::string& value, const std::optional<std::string>& defaultValue);
};

struct BoolExtensions {
  static int ToInt(bool value) { return value; }
  static std::optional<int> ToInt(std::optional<bool> value) { return value ? std::optional(int(*value)) : std::nullopt; }
};

struct StringExtension {
  static void CopyToClipboard(const std::string& text);
};

struct PlatformUtils {  // which of both the game was made for
  static constexpr bool IS_ANDROID = true, IS_IOS = false;
};

struct GoogleChromeChecker {
  static bool IsGoogleChromeInstalled() { return false; }
};

struct DeviceUtils {
  static std::string GetResolution();    // "2400x1080", the longer side first
  static std::string GetConnectivity();  // "Wifi", "Network" or "Offline"
};

}  // namespace game

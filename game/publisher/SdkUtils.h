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
  static void AddIfNotNull(Json& dic, const std::string& key, const std::string& value, const std::optional<std::string>& defaultValue);
};

struct DeviceUtils {
  static std::string GetResolution();    // "2400x1080", the longer side first
  static std::string GetConnectivity();  // "Wifi", "Network" or "Offline"
};

}  // namespace game

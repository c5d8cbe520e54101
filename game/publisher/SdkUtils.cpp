/*
 * Stateless helpers that shape JSON, dates and device facts into text, add optional entries to a
 * JSON object and fill the clipboard. The text overload of AddIfNotNull ends in the JSON one, so
 * both obey the same duplicate check.
 */
#include "game/publisher/SdkUtils.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"

namespace game {

std::string AnalyticsUtil::ConvertToJson(const Json& data) {
  std::string text = JsonText(data);
  // JSON text starts with a quote only when the value is a string, so objects, arrays and numbers
  // skip this step.
  if (text.starts_with('"')) {
    text.erase(0, 1);
    if (text.ends_with('"')) text.pop_back();
  }
  std::erase(text, '\\');
  return text;
}

std::string DateTimeExtension::ToIsoFormat(DateTime dateTime, const Culture& culture) {
  return dateTime.Text("yyyy-MM-ddTHH:mm:ss.fffZ", culture);
}

void DictionaryExtension::AddIfNotNull(Json& dic, const std::string& key, const Json& value) {
  if (value.is_null()) return;
  // Must come before the assignment, which would silently replace the old value. A null for a key
  // that exists has already returned without an error.
  if (dic.contains(key)) throw Error("An item with the same key has already been added: " + key);
  dic[key] = value;
}
void DictionaryExtension::AddIfNotNull(Json& dic, const std::string& key, const std::string& value,
                                       const std::optional<std::string>& defaultValue) {
  // An empty text counts as missing. Without a default no key is written at all.
  if (!value.empty())
    AddIfNotNull(dic, key, Json(value));
  else if (defaultValue)
    AddIfNotNull(dic, key, Json(*defaultValue));
}

void StringExtension::CopyToClipboard(const std::string& text) { Device::SetClipboard(text); }

std::string DeviceUtils::GetResolution() {
  const ScreenSize size = Screen::Size();
  // Sorting the sides makes the text independent of rotation: 1080 by 2400 and 2400 by 1080 both
  // give "2400x1080".
  return std::to_string(std::max(size.width, size.height)) + "x" + std::to_string(std::min(size.width, size.height));
}

std::string DeviceUtils::GetConnectivity() {
  switch (Device::connection) {
    case Device::Connection::Local:
      return "Wifi";
    case Device::Connection::Carrier:
      return "Network";
    default:
      return "Offline";
  }
}

}  // namespace game

/*
 * Gives a module typed access to the device's preferences, under keys that carry the module's own
 * prefix. Derived classes supply just KeyPrefix. Flags travel as integers and 64-bit numbers as
 * text, so read each value with the getter that matches its setter.
 */
#pragma once
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"

namespace game {
using namespace engine;

// Keeps a small module's values on the device, below names of its own.
class AbstractPersistenceController {
public:
  virtual ~AbstractPersistenceController() = default;
  virtual std::string KeyPrefix() const = 0;
  // Modules with the same prefix share their values, and changing a prefix leaves the old ones out
  // of reach.
  std::string GetKey(const std::string& key) const { return "Quenzo_" + KeyPrefix() + "_" + key; }

  // Only a stored 1 is true; 2 would read as false.
  bool GetBool(const std::string& key, bool otherwise) const { return GetInt(key, otherwise) == 1; }
  int GetInt(const std::string& key, int otherwise) const { return Preferences::GetInt(GetKey(key), otherwise); }
  float GetFloat(const std::string& key, float otherwise) const { return Preferences::GetFloat(GetKey(key), otherwise); }
  std::string GetString(const std::string& key, const std::string& otherwise) const { return Preferences::GetText(GetKey(key), otherwise); }
  int64_t GetLong(const std::string& key, int64_t otherwise) const {  // kept as text
    int64_t value = otherwise;
    // Text that doesn't parse gives otherwise, whatever the attempt left in value.
    return TryParse(GetString(key, ""), value) ? value : otherwise;
  }
  void SetBool(const std::string& key, bool value) { SetInt(key, value); }
  void SetInt(const std::string& key, int value) { Preferences::Set(GetKey(key), value); }
  void SetFloat(const std::string& key, float value) { Preferences::Set(GetKey(key), value); }
  void SetString(const std::string& key, const std::string& value) { Preferences::Set(GetKey(key), value); }
  // As decimal text, numbers beyond the range of int survive.
  void SetLong(const std::string& key, int64_t value) { SetString(key, std::to_string(value)); }
  bool HasKey(const std::string& key) const { return Preferences::Has(GetKey(key)); }
  void DeleteKey(const std::string& key) { Preferences::Delete(GetKey(key)); }
  void Save() { Preferences::Save(); }
};

}  // namespace game

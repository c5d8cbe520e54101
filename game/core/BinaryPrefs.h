#pragma once
#include <filesystem>
#include <optional>

#include "game/core/BinaryFormat.h"

namespace game {

// Typed values in a file each. What changed is written at the end of its frame.
struct BinaryPrefs {
  static void SetInt(const std::string& key, int32_t);
  static void SetBool(const std::string& key, bool);
  static void SetFloat(const std::string& key, float);
  static void SetDouble(const std::string& key, double);
  static void SetString(const std::string& key, const std::string&);
  static int32_t GetInt(const std::string& key, int32_t otherwise = 0);
  static bool GetBool(const std::string& key, bool otherwise = false);
  static float GetFloat(const std::string& key, float otherwise = 0);
  static double GetDouble(const std::string& key, double otherwise = 0);
  static std::string GetString(const std::string& key, const std::string& otherwise = {});
  static bool HasKey(const std::string& key, bool hardCheck = false);  // hardCheck: its file is there
  static void DeleteKey(const std::string& key);
  static void DeleteAll();
  static void ForceSave();   // and reads the files anew when they are next asked for
  static void RunOnStart();  // from then on a lost focus saves, too
};

// The files behind them.
struct BinaryUtility {
  static std::filesystem::path GetFilePathFromKey(const std::string& key);  // throws when the key would name another folder
  static void BinaryProcessSet(const std::string& key, const BinaryValue&);
  static std::optional<BinaryValue> BinaryProcessGet(const std::string& key);  // a damaged file is kept beside
};

}  // namespace game

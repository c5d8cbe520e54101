#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>

#include "engine/device/Preferences.h"

namespace game {
using namespace engine;

// All that is kept of a player, as one file: for whoever looks for a fault that only he has.
struct PersistencySnapshotData {
  using Entries = std::map<std::string, Preferences::Value>;
  int64_t date = 0;                         // seconds since 1970
  Entries userDefList, engineDefList;       // the game's, and the platform's own
  std::optional<std::string> saveFileData;  // of the old save file, where there still is one
  std::string ToText() const;
  static PersistencySnapshotData FromText(const std::string&);  // throws when it is no snapshot
};

struct PersistencySnapshotUtil {
  static constexpr const char *FILE_EXTENSION = "snapshot", *DefaultSaveFile = "SaveFile.json";
  static PersistencySnapshotData CreateSnapshot();
  static std::pair<bool, std::filesystem::path> CreateSnapshotFileFromData(const PersistencySnapshotData&,
                                                                           const std::filesystem::path& folder);
  static int DeleteSnapshots(const std::filesystem::path& folder);  // how many
  static void LogAllPlayerPrefs();

  // Before the game starts. Throws when the file is no snapshot, or when there is progress that would be lost.
  static void Restore(const std::filesystem::path& file);
};

}  // namespace game

/*
 * Turns the stored preferences and the old save file into one JSON text, and puts such a text
 * back. On the way out, CreateSnapshot gathers the data, ToText writes it and
 * CreateSnapshotFileFromData stores it under a name made of time, platform and version. On the way
 * back, Restore reads the file, lets FromText parse it and writes only once the checks have
 * passed. WriteEntries and ReadEntries must agree on the field names and on the numbers of
 * PrefTypes.
 */
#include "game/devtools/PersistencySnapshot.h"

#include <algorithm>
#include <cmath>

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"

namespace fs = std::filesystem;

namespace game {

// ---- The file: an entry names its type and has a place for each

enum class PrefTypes { String, Int, Float };

// Each entry carries all three value fields, and m_typeSelection tells which one counts. An int 5
// is written as type 1 with m_strValue null, m_intValue 5 and m_floatValue 0. The type numbers
// follow the order of PrefTypes, so reordering that enum would make existing snapshots read
// wrongly.
static Json WriteEntries(const PersistencySnapshotData::Entries& entries) {
  Json list = Json::array();
  for (const auto& [key, value] : entries) {
    const std::string* text = std::get_if<std::string>(&value);
    const int32_t* whole = std::get_if<int32_t>(&value);
    const float* real = std::get_if<float>(&value);
    // JSON has no number for NaN or infinity, so such a float is left out.
    if (real && !std::isfinite(*real)) continue;
    list.push_back({{"m_typeSelection", int(text    ? PrefTypes::String
                                            : whole ? PrefTypes::Int
                                                    : PrefTypes::Float)},
                    {"m_key", key},
                    {"m_strValue", text ? Json(*text) : Json()},
                    {"m_intValue", whole ? *whole : 0},
                    {"m_floatValue", real ? *real : 0.f}});
  }
  return list;
}

// A missing field or one of the wrong type throws, which Restore reports as "no snapshot". When a
// key occurs twice, the later entry wins.
static PersistencySnapshotData::Entries ReadEntries(const Json& list) {
  PersistencySnapshotData::Entries entries;
  for (const Json& entry : list) {
    Preferences::Value value;
    switch (PrefTypes(entry.at("m_typeSelection").get<int>())) {
      case PrefTypes::String:
        value = entry.at("m_strValue").get<std::string>();
        break;
      case PrefTypes::Int:
        value = entry.at("m_intValue").get<int32_t>();
        break;
      case PrefTypes::Float:
        value = entry.at("m_floatValue").get<float>();
        break;
      default:
        // An unknown type number drops just this entry, and the rest of the list is still read.
        continue;
    }
    entries[entry.at("m_key").get<std::string>()] = std::move(value);
  }
  return entries;
}

std::string PersistencySnapshotData::ToText() const {
  return JsonText({{"date", date},
                   {"playerPrefsData", {{"userDefList", WriteEntries(userDefList)}, {"engineDefList", WriteEntries(engineDefList)}}},
                   {"saveFileData", saveFileData ? Json(*saveFileData) : Json()}});
}

PersistencySnapshotData PersistencySnapshotData::FromText(const std::string& text) {
  const Json json = ParseJson(text);
  const Json& preferences = json.at("playerPrefsData");
  PersistencySnapshotData data{
      json.at("date").get<int64_t>(), ReadEntries(preferences.at("userDefList")), ReadEntries(preferences.at("engineDefList")), {}};
  // ToText writes null when there was no save file, which leaves the optional empty here. The
  // field itself must exist, or at() throws.
  if (json.at("saveFileData").is_string()) data.saveFileData = json["saveFileData"].get<std::string>();
  return data;
}

// ---- Taking and restoring one

PersistencySnapshotData PersistencySnapshotUtil::CreateSnapshot() {
  PersistencySnapshotData data;
  data.date = int64_t((DateTime::UtcNow() - DateTime(1970, 1, 1)).Seconds());
  // The prefix alone decides the list: "PhysicsSettings.OverrideEnabled" goes to userDefList,
  // while a key such as "engine.x" goes to engineDefList.
  for (const auto& [key, value] : Preferences::All())
    (key.starts_with("engine.") ? data.engineDefList : data.userDefList).emplace(key, value);
  data.saveFileData = Files::Read(Files::Data() / DefaultSaveFile);
  return data;
}

// Returns the intended path even on failure, so the caller can log it. The flag tells whether the
// file was written.
std::pair<bool, fs::path> PersistencySnapshotUtil::CreateSnapshotFileFromData(const PersistencySnapshotData& data, const fs::path& folder) {
  std::string name = Format("Snapshot_{0:yyyy-MM-dd_HH-mm-ss}_{1}_{2}_{3}.{4}", DateTime::UtcNow(), Device::platform,
                            Application::info.version, Application::info.versionCode, FILE_EXTENSION);
  // A slash within one of the parts would otherwise be taken for a folder when the name is joined
  // to the path.
  std::replace(name.begin(), name.end(), '/', '-');
  try {
    fs::create_directories(folder);
    Files::Write(folder / name, data.ToText());
  } catch (const std::exception&) {
    return {false, folder / name};
  }
  return {true, folder / name};
}

// The paths are gathered first and removed afterwards, so the folder doesn't change while it is
// being walked. A missing folder gives 0, and a file that can't be removed isn't counted.
int PersistencySnapshotUtil::DeleteSnapshots(const fs::path& folder) {
  std::error_code none;
  std::vector<fs::path> files;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, none))
    if (entry.is_regular_file(none) && entry.path().extension() == std::string(".") + FILE_EXTENSION) files.push_back(entry.path());
  return int(std::count_if(files.begin(), files.end(), [&](const fs::path& file) { return fs::remove(file, none); }));
}

void PersistencySnapshotUtil::LogAllPlayerPrefs() {
  for (const auto& [key, value] : Preferences::All())
    std::visit([&](const auto& plain) { Log::Write(LogType::Log, key + ": " + Argument(plain).Text()); }, value);
}

void PersistencySnapshotUtil::Restore(const fs::path& file) {
  const std::optional<std::string> text = Files::Read(file);
  if (!text) throw Error("There is no file " + file.string());
  PersistencySnapshotData data;
  try {
    data = PersistencySnapshotData::FromText(*text);
  } catch (const std::exception& error) {
    throw Error(file.string() + " is no snapshot: " + error.what());
  }
  // Checked before the first write, so a refused restore leaves the folder as it was.
  if (!Preferences::All().empty()) throw Error("--snapshot needs a new folder: " + Files::Data().string() + " holds a saved game");
  // The save file goes first: if writing it throws, no preference has been set yet, and the check
  // above won't block another try.
  if (data.saveFileData && !data.saveFileData->empty()) Files::Write(Files::Data() / DefaultSaveFile, *data.saveFileData);
  for (const auto* entries : {&data.engineDefList, &data.userDefList})
    for (const auto& [key, value] : *entries) Preferences::Set(key, value);
}

}  // namespace game

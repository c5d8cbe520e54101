/*
 * Stores typed values by key, in a table in memory and in one file each. The first access reads
 * all the files into the table; a setter changes the table, marks the key and starts at most one
 * save for the end of the frame, and WriteChanged writes the marked keys. Once RunOnStart has been
 * called, losing the focus or quitting saves as well. All of this shares s_table, and
 * BinaryUtility does the work on single files.
 */
#include "game/core/BinaryPrefs.h"

#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Wait.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/scene/PerRun.h"

namespace fs = std::filesystem;

namespace game {
using namespace engine;

static const std::string EXTENSION = ".quenzosave";

static std::vector<fs::path> AllFiles() {
  std::vector<fs::path> files;
  // Only the last extension counts, so a file ending in .quenzosave.damaged is passed over.
  for (const fs::directory_entry& entry : fs::directory_iterator(Files::Data()))
    if (entry.path().extension() == EXTENSION) files.push_back(entry.path());
  return files;
}

// ---- The table

using Values = std::map<std::string, BinaryValue>;
struct Table {
  std::optional<Values> values;  // none: not read yet
  // Each key in here must also be in values, because WriteChanged looks it up with at(), which
  // throws if it is missing. Deleting therefore clears both.
  std::set<std::string> changed;
  bool isSavePending = false;
};
static PerRun<Table> s_table;

static Values GetAll() {
  Values values;
  for (const fs::path& file : AllFiles()) {
    const std::string key = file.stem();
    // A file that can't be read leaves its key out, so the getters return their default for it.
    if (const std::optional<BinaryValue> value = BinaryUtility::BinaryProcessGet(key)) values.emplace(key, *value);
  }
  return values;
}

static Values& DataToSave() {
  if (!s_table->values) s_table->values = GetAll();
  return *s_table->values;
}

template <class T> static T Get(const std::string& key, const T& otherwise) {
  const auto found = DataToSave().find(key);
  if (found == DataToSave().end()) return otherwise;
  // Types are not converted: a value stored with SetInt and read with GetFloat logs an error and
  // gives the default.
  if (const T* value = std::get_if<T>(&found->second)) return *value;
  Log::Write(LogType::Error, "The type saved on this key doesn't match.");
  return otherwise;
}

// ---- Saving

static void WriteChanged() {  // one that fails stops no other and waits for the next save
  std::exception_ptr failure;
  // The set is emptied first, so keys that fail can be put back without disturbing the loop. The
  // last failure is thrown on once all keys were tried.
  for (const std::string& key : std::exchange(s_table->changed, {})) {
    try {
      BinaryUtility::BinaryProcessSet(key, DataToSave().at(key));
    } catch (...) {
      failure = std::current_exception();
      s_table->changed.insert(key);
    }
  }
  if (failure) std::rethrow_exception(failure);
}

static Task<> SaveAtFrameEnd() {
  co_await Reach(Moment::FrameEnd);
  // Cleared before writing, so that a failed write does not keep later changes from starting a
  // save.
  s_table->isSavePending = false;
  WriteChanged();
}

static void AddKey(const std::string& key, BinaryValue value) {
  BinaryUtility::GetFilePathFromKey(key);  // refuses a bad key here rather than when it is written
  DataToSave()[key] = std::move(value);
  // A key set three times in a frame is in the set once, and only its last value is written.
  s_table->changed.insert(key);
  if (Application::IsQuitting() || Application::IsFrozen()) return WriteChanged();  // no end of a frame follows
  // The exchange returns the old flag, so only the first change since the last save starts a
  // coroutine.
  if (!std::exchange(s_table->isSavePending, true)) Start(SaveAtFrameEnd());
}

static void OnFocusChanged(bool isFocusOn) {
  if (!isFocusOn) Guard("saving", &BinaryPrefs::ForceSave);  // others must hear of the focus too
}

void BinaryPrefs::ForceSave() {
  // Written before the table is dropped: if a write throws, the reset is not reached and the
  // unsaved values stay in memory.
  WriteChanged();
  s_table->values.reset();
}

void BinaryPrefs::RunOnStart() {
  Application::focusChanged.Add(&OnFocusChanged);
  Application::quitting.Add(&WriteChanged);
}

// ---- One value

void BinaryPrefs::SetInt(const std::string& key, int32_t value) { AddKey(key, value); }
void BinaryPrefs::SetBool(const std::string& key, bool value) { AddKey(key, value); }
void BinaryPrefs::SetFloat(const std::string& key, float value) { AddKey(key, value); }
void BinaryPrefs::SetDouble(const std::string& key, double value) { AddKey(key, value); }
void BinaryPrefs::SetString(const std::string& key, const std::string& value) { AddKey(key, value); }
int32_t BinaryPrefs::GetInt(const std::string& key, int32_t otherwise) { return Get(key, otherwise); }
bool BinaryPrefs::GetBool(const std::string& key, bool otherwise) { return Get(key, otherwise); }
float BinaryPrefs::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }
double BinaryPrefs::GetDouble(const std::string& key, double otherwise) { return Get(key, otherwise); }
std::string BinaryPrefs::GetString(const std::string& key, const std::string& otherwise) { return Get(key, otherwise); }

bool BinaryPrefs::HasKey(const std::string& key, bool hardCheck) {
  // The two answers can differ: a key just set is in the table at once, but its file appears only
  // when the save has run.
  return hardCheck ? fs::exists(BinaryUtility::GetFilePathFromKey(key)) : DataToSave().contains(key);
}

void BinaryPrefs::DeleteKey(const std::string& key) {
  // The file goes first; if that throws, the table keeps the value. Unmarking the key below stops
  // a pending save from looking for it.
  fs::remove(BinaryUtility::GetFilePathFromKey(key));
  DataToSave().erase(key);
  s_table->changed.erase(key);
}

void BinaryPrefs::DeleteAll() {
  // AllFiles has finished its list before the first removal, so the folder does not change while
  // it is being walked.
  for (const fs::path& file : AllFiles()) fs::remove(file);
  DataToSave().clear();
  s_table->changed.clear();
  Log::Write(LogType::Log, "Binary Prefs deleted");
}

// ---- The files

fs::path BinaryUtility::GetFilePathFromKey(const std::string& key) {
  // The name is checked with its extension, just as it will be used on disk.
  if (!Files::IsFileName(key + EXTENSION)) throw Error("No name for a stored value: " + key);
  return Files::Data() / (key + EXTENSION);
}

void BinaryUtility::BinaryProcessSet(const std::string& key, const BinaryValue& value) {
  Files::Write(GetFilePathFromKey(key), ToBinary(value));
}

std::optional<BinaryValue> BinaryUtility::BinaryProcessGet(const std::string& key) {
  const fs::path file = GetFilePathFromKey(key);
  const std::optional<std::string> bytes = Files::Read(file);
  if (!bytes) {
    Log::Write(LogType::Error, "You're trying to load data from a not exiting file");
    std::error_code ignored;  // one that is there but can't be read is put aside: the next value takes its place
    // Uses the forms that report through an error code, so a failed rename does not stop the other
    // files from loading.
    if (fs::exists(file, ignored)) fs::rename(file, file.string() + ".damaged", ignored);
    return {};
  }
  try {
    return FromBinary(*bytes);
  } catch (const Error& error) {
    Log::Write(LogType::Log, std::string("Failed to deserialize. Reason : ") + error.what());
    // The bytes are copied, not moved: the original stays and fails again at each reading until
    // its key is set or deleted.
    Guard("keeping a damaged file", [&] { Files::Write(file.string() + ".damaged", *bytes); });  // the next value takes its place
    return {};
  }
}

}  // namespace game

#include "game/core/PreferencesDataSource.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/core/Ledger.h"

namespace game {

static const std::string TIMESTAMP_PREFIX = "timestamp_";

static bool TryParseWhole(const std::string& text, int64_t& number) {
  constexpr bool AnyStyle = true;
  return TryParse(text, number, Culture::Invariant(), AnyStyle);
}

void PreferencesDataSource::AddPreferencesToLedger() { Ledger::AddDataSource(Make<PreferencesDataSource>()); }
void PreferencesDataSource::SaveChanges() { Preferences::Save(); }
void PreferencesDataSource::Reset() { Preferences::DeleteAll(); }

// ---- What stands in the preferences for a value of each type

template <class T> static const T& EntryOf(const Preferences::Value& entry) {
  if (const T* value = std::get_if<T>(&entry)) return *value;
  throw Error("it is of another type");
}

static void ReadEntry(const Preferences::Value& entry, bool& value) { value = EntryOf<int32_t>(entry) > 0; }
static void ReadEntry(const Preferences::Value& entry, int32_t& value) { value = EntryOf<int32_t>(entry); }
static void ReadEntry(const Preferences::Value& entry, float& value) { value = EntryOf<float>(entry); }
static void ReadEntry(const Preferences::Value& entry, std::string& value) { value = EntryOf<std::string>(entry); }
static void ReadEntry(const Preferences::Value& entry, RecordText& value) { value.text = EntryOf<std::string>(entry); }

static void ReadEntry(const Preferences::Value& entry, int64_t& value) {
  if (!TryParseWhole(EntryOf<std::string>(entry), value)) throw Error("it is no whole number");
}

static Preferences::Value ToEntry(bool value) { return int32_t(value); }
static Preferences::Value ToEntry(int32_t value) { return value; }
static Preferences::Value ToEntry(int64_t value) { return std::to_string(value); }
static Preferences::Value ToEntry(float value) {  // the file has neither infinite numbers nor none
  constexpr float Most = std::numeric_limits<float>::max();
  return std::isnan(value) ? 0.f : std::clamp(value, -Most, Most);
}
static Preferences::Value ToEntry(const std::string& value) { return value; }
static Preferences::Value ToEntry(const RecordText& value) { return value.text; }

int64_t PreferencesDataSource::Read(const std::string& key, StoredValue& stored) {
  const std::optional<Preferences::Value> entry = Preferences::Find(key);
  if (!entry) return -1;
  // No object is as good as no entry: who has one by default works with it, and ends the game without it.
  if (std::holds_alternative<RecordText>(stored) && *entry == Preferences::Value("")) return -1;
  std::visit([&](auto& value) { ReadEntry(*entry, value); }, stored);
  int64_t timestamp = 0;
  TryParseWhole(Preferences::GetText(TIMESTAMP_PREFIX + key), timestamp);
  return std::max<int64_t>(timestamp, 0);
}

void PreferencesDataSource::Write(const std::string& key, const StoredValue& stored) {
  Preferences::Set(key, std::visit([](const auto& value) { return ToEntry(value); }, stored));
  // A negative time would say that nothing is stored here, and a device's clock can stand anywhere.
  Preferences::Set(TIMESTAMP_PREFIX + key, std::to_string(std::max<int64_t>(Timestamp::Now(), 0)));
}

void PreferencesDataSource::KeepDamaged(const std::string& key) { Preferences::KeepDamaged(key); }

}  // namespace game

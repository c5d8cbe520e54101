#pragma once
#include <map>

#include "game/core/IDataSource.h"
#include "sdk/SavedGames.h"

namespace game {

// What one saved game in the cloud holds: each value with the time when it was written.
class SavedGameData {
public:
  SavedGameData() = default;
  SavedGameData(Duration totalTimePlayed, const std::string& data);  // throws when it is damaged
  struct Timed {
    int64_t timestamp;
    StoredValue value;
  };
  const Timed* Find(const std::string& key, const StoredValue& ofKind) const;
  void Set(const std::string& key, Timed value) { m_values[{value.value.index(), key}] = std::move(value); }
  Duration TotalTimePlayed() const;
  std::string ToBytes() const;
  std::string Display() const;  // all of it, for developers

private:
  Duration m_totalTimePlayed;
  std::map<std::pair<size_t, std::string>, Timed> m_values;  // by kind and key
};

// Keeps the persistent values in a saved game of the cloud, so that they follow the player to another device.
class PlayGamesDataSource : public Object, public DataSource {
public:
  static constexpr const char* FILE_NAME = "main_save";
  explicit PlayGamesDataSource(SavedGameData data) : m_data(std::move(data)) {}
  void SaveChanges() override;
  void Reset() override {}

private:
  int64_t Read(const std::string& key, StoredValue&) override;
  void Write(const std::string& key, const StoredValue& value) override {
    m_data.Set(key, {std::max<int64_t>(Timestamp::Now(), 0), value});
  }
  void KeepDamaged(const std::string&) override {}
  SavedGameData m_data;
};

// Opens the saved game. Nobody calls it yet: the player would have to sign in first.
struct PlayGamesDataSourceRegisterer {
  static void RegisterToSignIn() {}  // nobody can sign in yet
  static void OpenSaveFile();

private:
  static void AddSource(SavedGameData);
};

}  // namespace game

#pragma once
#include "game/core/IDataSource.h"

namespace game {

// Keeps the persistent values among the preferences: each under its key, its time under "timestamp_" and the key.
class PreferencesDataSource : public Object, public DataSource {
public:
  static void AddPreferencesToLedger();  // before anything else stores values
  void SaveChanges() override;
  void Reset() override;  // erases all preferences, the ledger's and others

private:
  template <class T, class... A> friend Ptr<T> engine::Make(A&&... arguments);
  PreferencesDataSource() = default;
  int64_t Read(const std::string& key, StoredValue&) override;
  void Write(const std::string& key, const StoredValue&) override;
  void KeepDamaged(const std::string& key) override;
};

}  // namespace game

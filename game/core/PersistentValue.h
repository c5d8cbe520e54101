#pragma once
#include "engine/base/Log.h"
#include "engine/scene/TypeList.h"
#include "game/core/Ledger.h"
#include "game/core/Observable.h"

namespace game {

struct DuplicatePersistentValueException : Error {
  explicit DuplicatePersistentValueException(const std::string& key)
      : Error("A persistent value with key \"" + key +
              "\" already exists in the ledger. Please do not create multiple persistent values with the same key.") {}
};

// A value that outlives the run. T is a flag, number, text or std::shared_ptr to a record that describes itself and has ==.
template <class T> class PersistentValue : public Observable<T> {
public:
  const std::string Key;
  const ConflictRule<T> ConflictResolution;  // picks among the data sources' records

  PersistentValue(std::string key, ConflictRule<T> rule) : PersistentValue(std::move(key), T(), rule) {}
  PersistentValue(std::string key, T defaultValue, ConflictRule<T> rule)
      : Observable<T>(defaultValue), Key(std::move(key)), ConflictResolution(rule), m_defaultValue(CopyOf(defaultValue)) {
    if (IsMakingComponent())  // maybe only on its behalf
      Log::Write(LogType::Error,
                 "The persistent value \"" + Key + "\" is a component's member: a template would take its key. Make it in a service");
    if (Ledger::HasKey(Key)) throw DuplicatePersistentValueException(Key);
    Ledger::RegisterPersistentValue(*this);
  }
  void Reset() { this->SetValue(CopyOf(m_defaultValue)); }

private:
  // The value is changed in place, so the default needs a record of its own.
  template <class U> static U CopyOf(const U& value) { return value; }
  template <class R> static std::shared_ptr<R> CopyOf(const std::shared_ptr<R>& record) {
    std::shared_ptr<R> copy;
    RecordText::Of(record).Fill(copy);
    return copy;
  }
  const T m_defaultValue;
};

}  // namespace game

#pragma once
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/PerRun.h"
#include "game/core/IDataSource.h"

namespace game {

template <class T> class PersistentValue;

// Keeps the persistent values and the data sources alike: each value is loaded when it is made and written whenever it changes.
class Ledger {
public:
  static bool AddDataSource(Ptr<IDataSource>);  // whether a value changed through it; false too when it was there already
  static void SaveChanges();
  static void Reset();  // erases the data sources; every value has its default again

  struct ITypedContainer {
    virtual ~ITypedContainer() = default;
    virtual bool HasKey(const std::string& key) const = 0;
    virtual void AcknowledgeNewDataSource(IDataSource&) = 0;
    virtual void ResetAllValues() = 0;
  };

private:
  template <class> friend class PersistentValue;
  template <class T> class TypedContainer;
  struct State {
    std::vector<ITypedContainer*> containers;
    std::vector<Ptr<IDataSource>> dataSources;  // the earlier one wins a tie
    bool hasDataChanged = false;
    State();
  };
  static bool HasKey(const std::string& key);  // whatever the value's type
  template <class T> static void RegisterPersistentValue(PersistentValue<T>&);
  template <class T> static void SynchronizePersistentValue(PersistentValue<T>&);
  template <class T> static void WriteToAllDataSources(const std::string& key, const T& newValue);

  static inline PerRun<State> s_state;
};

// The values of one type.
template <class T> class Ledger::TypedContainer : public ITypedContainer {
public:
  static TypedContainer& Instance() { return *s_instance; }
  TypedContainer() { s_state->containers.push_back(this); }
  void Add(PersistentValue<T>& value) { m_persistentValues[value.Key] = &value; }

  bool HasKey(const std::string& key) const override {
    const Ref<PersistentValue<T>>* value = m_persistentValues.Find(key);
    return value && *value;
  }
  void AcknowledgeNewDataSource(IDataSource& dataSource) override {
    for (auto [key, value] : m_persistentValues) {
      if (!value) continue;
      SynchronizePersistentValue(*value);
      dataSource.WriteRecord(key, value->Value());
    }
  }
  void ResetAllValues() override {
    for (auto [key, value] : m_persistentValues)
      if (value) value->Reset();
  }

private:
  static inline PerRun<TypedContainer> s_instance;
  OrderedMap<std::string, Ref<PersistentValue<T>>> m_persistentValues;
};

template <class T> void Ledger::RegisterPersistentValue(PersistentValue<T>& value) {
  TypedContainer<T>::Instance().Add(value);
  SynchronizePersistentValue(value);
  // Before any other listener, which may throw or set the value again.
  value.onValueChanged.Add(&value, [&value] { WriteToAllDataSources(value.Key, value.Value()); });
  WriteToAllDataSources(value.Key, value.Value());
}

template <class T> void Ledger::SynchronizePersistentValue(PersistentValue<T>& value) {
  Record<T> candidate = Record<T>::Null();
  for (const Ptr<IDataSource>& dataSource : s_state->dataSources) {
    Record<T> record = dataSource->ReadRecord<T>(value.Key);
    if (value.ConflictResolution(candidate, record) == ConflictResolutionResult::KeepSecond) candidate = std::move(record);
  }
  if (!candidate.IsNull()) value.SetValue(candidate.data);
}

template <class T> void Ledger::WriteToAllDataSources(const std::string& key, const T& newValue) {
  s_state->hasDataChanged = true;
  for (const Ptr<IDataSource>& dataSource : s_state->dataSources) dataSource->WriteRecord(key, newValue);
}

}  // namespace game

#pragma once
#include <functional>
#include <memory>
#include <string>
#include <variant>

#include "engine/base/Fields.h"
#include "game/core/Record.h"

namespace game {

// A record's fields as compact JSON; no object is the empty text.
struct RecordText {
  std::string text;
  bool operator==(const RecordText&) const = default;

  template <class R> static RecordText Of(const std::shared_ptr<R>& record) {
    if (!record) return {};
    return {Write([&](Fields& fields) { engine::detail::Visit(fields, *record); })};
  }
  // With a new object; throws when the text is damaged. False: only some fields are, and have their defaults.
  template <class R> bool Fill(std::shared_ptr<R>& record) const {
    record = text.empty() ? nullptr : std::make_shared<R>();
    return !record || Read([&](Fields& fields) { engine::detail::Visit(fields, *record); });
  }

private:
  static std::string Write(const std::function<void(Fields&)>& visit);
  bool Read(const std::function<void(Fields&)>& visit) const;
};

using StoredValue = std::variant<bool, int32_t, int64_t, float, std::string, RecordText>;

// A storage behind the ledger.
struct IDataSource {
  virtual ~IDataSource() = default;
  virtual bool IsReadOnly() const = 0;
  template <class T> Record<T> ReadRecord(const std::string& key);  // a damaged one is told, kept beside, and missing
  template <class T> void WriteRecord(const std::string& key, const T& value) { Write(key, ToStored(value)); }
  virtual void SaveChanges() = 0;  // makes durable what was written
  virtual void Reset() = 0;        // erases everything

protected:
  // Reads a value of the kind that it is given. The result is its timestamp, negative without an entry; throws when it is damaged.
  virtual int64_t Read(const std::string& key, StoredValue&) = 0;
  virtual void Write(const std::string& key, const StoredValue&) = 0;  // stamped with Timestamp::Now()
  virtual void KeepDamaged(const std::string& key) = 0;                // a copy that the next write leaves alone
  void TellDamaged(const std::string& key, const char* reason);

private:
  template <class T> static StoredValue ToStored(const T& value) { return value; }
  template <class R> static StoredValue ToStored(const std::shared_ptr<R>& record) { return RecordText::Of(record); }
  template <class T> void FromStored(const std::string&, const StoredValue& stored, T& value) { value = std::get<T>(stored); }
  template <class R> void FromStored(const std::string& key, const StoredValue& stored, std::shared_ptr<R>& record) {
    if (!std::get<RecordText>(stored).Fill(record)) KeepDamaged(key);
  }
};

template <class T> Record<T> IDataSource::ReadRecord(const std::string& key) {
  Record<T> record = Record<T>::Null();
  try {
    StoredValue stored = ToStored(record.data);
    const int64_t timestamp = Read(key, stored);
    if (timestamp < 0) return record;
    FromStored(key, stored, record.data);
    record.timestamp = timestamp;
    return record;
  } catch (const std::exception& error) {
    TellDamaged(key, error.what());
    return Record<T>::Null();
  }
}

// What most data sources begin with.
class DataSource : public virtual IDataSource {
public:
  bool IsReadOnly() const override { return m_isReadOnly; }

protected:
  DataSource() = default;
  void SetIsReadOnly(bool isReadOnly) { m_isReadOnly = isReadOnly; }

private:
  bool m_isReadOnly = false;
};

}  // namespace game

#pragma once
#include <algorithm>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

namespace game {
using namespace engine;

struct ISerializableDictionary {  // the columns' captions, for tools
  virtual ~ISerializableDictionary() = default;
  virtual std::string KeysLabel() const = 0;
  virtual std::string ValuesLabel() const = 0;
};

namespace detail {
bool HasEntriesByName(const Fields&);
void TellUnknownKey(const std::string& name);
std::string SimpleName(const char* typeText);  // "… [T = game::Hole]": Hole
}  // namespace detail

// A map that is stored as a list of keys beside a list of values. Content may also say {"key": value}.
template <class K, class V> class SerializableDictionary : public OrderedMap<K, V>, public ISerializableDictionary {
public:
  std::string KeysLabel() const override { return "Keys (" + detail::SimpleName(engine::detail::TypeText<K>()) + ")"; }
  std::string ValuesLabel() const override { return "Values (" + detail::SimpleName(engine::detail::TypeText<V>()) + ")"; }
  size_t GetHashCode() const;                                  // the same for equal ones
  bool operator==(const SerializableDictionary& other) const;  // the same pairs, in whatever order
  void Describe(Fields&);

protected:
  std::vector<K> m_keys;  // both are behind the map except while they are read or written
  std::vector<V> m_values;

private:
  void OnBeforeSerialize();
  void OnAfterDeserialize();
  void ReadEntries(Fields&);
};

template <class K, class V> size_t SerializableDictionary<K, V>::GetHashCode() const {
  size_t code = this->Count();
  for (auto [key, value] : *this) {
    size_t pair = std::hash<K>()(key) * 31;
    if constexpr (requires { std::hash<V>()(value); }) pair += std::hash<V>()(value);
    code += pair * pair;
  }
  return code;
}

template <class K, class V> bool SerializableDictionary<K, V>::operator==(const SerializableDictionary& other) const {
  if (this->Count() != other.Count()) return false;
  for (auto [key, value] : *this) {
    const V* otherValue = other.Find(key);
    if (!otherValue || !(value == *otherValue)) return false;
  }
  return true;
}

template <class K, class V> void SerializableDictionary<K, V>::Describe(Fields& fields) {
  if (detail::HasEntriesByName(fields)) return ReadEntries(fields);
  if (!fields.IsReading()) OnBeforeSerialize();
  fields(NAMED(m_keys))(NAMED(m_values));
  if (fields.IsReading() || fields.IsCopying()) OnAfterDeserialize();
}

template <class K, class V> void SerializableDictionary<K, V>::ReadEntries(Fields& fields) {
  OrderedMap<std::string, V> entries;
  engine::detail::Visit(fields, entries);
  for (auto [name, value] : entries) {
    K key{};
    if (engine::detail::TryRead(name, key))
      (*this)[key] = value;
    else
      detail::TellUnknownKey(name);
  }
}

template <class K, class V> void SerializableDictionary<K, V>::OnAfterDeserialize() {  // the first of equal keys wins
  this->Clear();
  const size_t count = std::min(m_keys.size(), m_values.size());
  for (size_t i = 0; i < count; ++i) this->Add(m_keys[i], m_values[i]);
}

template <class K, class V> void SerializableDictionary<K, V>::OnBeforeSerialize() {  // whatever is still there keeps its place
  m_values.resize(m_keys.size());
  for (size_t i = m_keys.size(); i--;) {
    if (this->Contains(m_keys[i])) continue;
    m_keys.erase(m_keys.begin() + i);
    m_values.erase(m_values.begin() + i);
  }
  for (auto [key, value] : *this) {
    const size_t index = std::find(m_keys.begin(), m_keys.end(), key) - m_keys.begin();
    if (index == m_keys.size()) {
      m_keys.push_back(key);
      m_values.push_back(value);
    } else {
      m_values[index] = value;
    }
  }
}

}  // namespace game

#pragma once
#include <string>

#include "engine/scene/Type.h"

namespace game {
using namespace engine;

// A class of the game by name: "Quenzo.UI.HomeScreen, Gulpix", or in content just "HomeScreen".
class SerializableType {
public:
  SerializableType() = default;
  SerializableType(const engine::Type& type) { SetType(&type); }
  explicit SerializableType(const std::string& qualifiedName) : SerializableType(DeserializeType(qualifiedName)) {}
  const engine::Type* Type() const;  // nullptr: none, or not known (yet)
  void SetType(const engine::Type*);
  bool operator==(const SerializableType& other) const { return Type() == other.Type(); }
  std::string ToString() const;  // "None" without a class
  void Describe(Fields&);

  static std::string SerializeType(const engine::Type*);
  static const engine::Type* DeserializeType(const std::string& text);

private:
  explicit SerializableType(const engine::Type* type) { SetType(type); }
  std::string m_serializedValue;  // kept when no class has this name
  mutable const engine::Type* m_type = nullptr;
};

}  // namespace game

template <std::derived_from<game::SerializableType> T> struct std::hash<T> {
  size_t operator()(const T& type) const { return std::hash<const engine::Type*>()(type.Type()); }
};

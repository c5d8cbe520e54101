#include "game/core/SerializableType.h"

#include "engine/base/Fields.h"

namespace game {

const engine::Type* SerializableType::Type() const {
  if (!m_type) m_type = DeserializeType(m_serializedValue);
  return m_type;
}

void SerializableType::SetType(const engine::Type* type) {
  if (m_type == type && type) return;
  m_type = type;
  m_serializedValue = SerializeType(type);
}

std::string SerializableType::ToString() const { return Type() ? Type()->fullName : "None"; }

void SerializableType::Describe(Fields& fields) {
  fields(NAMED(m_serializedValue));
  if (fields.IsReading()) m_type = nullptr;
}

std::string SerializableType::SerializeType(const engine::Type* type) { return type ? type->fullName + ", Gulpix" : ""; }

const engine::Type* SerializableType::DeserializeType(const std::string& text) {
  return text.empty() ? nullptr : FindType(std::string_view(text).substr(0, text.find(',')));
}

}  // namespace game

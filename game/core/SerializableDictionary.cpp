#include "game/core/SerializableDictionary.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/TypeText.h"

namespace game::detail {

bool HasEntriesByName(const Fields& fields) {
  const Json* source = fields.Source();
  return source && source->is_object() && !source->contains("m_keys") && !source->contains("keys");
}

void TellUnknownKey(const std::string& name) { Log::Write(LogType::Warning, "A dictionary has no key like " + name); }

std::string SimpleName(const char* typeText) {
  std::string name = engine::detail::ReadTypeText(typeText);
  if (name.find("basic_string") != name.npos) return "String";
  name = name.substr(0, name.find('<'));
  const size_t colons = name.rfind("::");
  return colons == name.npos ? name : name.substr(colons + 2);
}

}  // namespace game::detail

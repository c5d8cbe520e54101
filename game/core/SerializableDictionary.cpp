#include "game/core/SerializableDictionary.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace game::detail {

bool HasEntriesByName(const Fields& fields) {
  const Json* source = fields.Source();
  return source && source->is_object() && !source->contains("m_keys") && !source->contains("keys");
}

void TellUnknownKey(const std::string& name) { Log::Write(LogType::Warning, "A dictionary has no key like " + name); }

}  // namespace game::detail

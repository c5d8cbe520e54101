#include "game/core/TypeExtensions.h"

#include <map>
#include <set>

namespace game {

static std::map<const Type*, std::set<const Type*>>& Attributes() {
  static std::map<const Type*, std::set<const Type*>> s_attributes;
  return s_attributes;
}

void TypeExtensions::AddAttribute(const Type& type, const Type& attributeType) { Attributes()[&type].insert(&attributeType); }

bool TypeExtensions::HasAttribute(const Type& type, const Type& attributeType, bool inherit) {
  for (const auto& [marked, marks] : Attributes())
    if ((marked == &type || (inherit && type.Is(*marked))) && marks.contains(&attributeType)) return true;
  return false;
}

}  // namespace game

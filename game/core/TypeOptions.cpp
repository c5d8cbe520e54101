#include "game/core/TypeOptions.h"

#include <algorithm>

#include "engine/scene/TypeList.h"

namespace game {

bool OptionsAttribute::MatchesRequirements(const Type& type) const { return std::ranges::count(ExcludeTypes, &type) == 0; }

InheritsAttribute::InheritsAttribute(const Type& baseType, Types furtherBaseTypes) : m_baseTypes(std::move(furtherBaseTypes)) {
  m_baseTypes.push_back(&baseType);
}

bool InheritsAttribute::MatchesRequirements(const Type& type) const {
  if (std::ranges::count(m_baseTypes, &type) > 0) return IncludeBaseType;
  const bool derives = std::ranges::all_of(m_baseTypes, [&](const Type* base) { return InheritsFrom(type, *base); });
  const bool isAbstract = !type.facts.make;
  return derives && (AllowAbstract || !isAbstract) && OptionsAttribute::MatchesRequirements(type);
}

bool InheritsAttribute::IsSubclassOfRawGeneric(const Type& typeToCheck, std::string_view generic) {
  return std::ranges::any_of(AllTypes(), [&](const Type& base) {
    return base.name.starts_with(generic) && base.name.substr(generic.size()).starts_with('<') && typeToCheck.Is(base);
  });
}

}  // namespace game

#pragma once
#include <string_view>
#include <vector>

#include "engine/scene/Type.h"

namespace game {
using namespace engine;

// Which classes a tool offers for a stored type reference.
struct OptionsAttribute {
  using Types = std::vector<const Type*>;
  bool ShowNoneElement = false;
  Types IncludeTypes, ExcludeTypes;
  bool ShortName = true, FlattenList = false;
  virtual ~OptionsAttribute() = default;
  virtual bool MatchesRequirements(const Type&) const;
};

class InheritsAttribute : public OptionsAttribute {  // those that derive from all the bases
public:
  bool IncludeBaseType = false, AllowAbstract = false;
  explicit InheritsAttribute(const Type& baseType, Types furtherBaseTypes = {});
  explicit InheritsAttribute(Types baseTypes) : m_baseTypes(std::move(baseTypes)) {}
  bool MatchesRequirements(const Type&) const override;
  static bool InheritsFrom(const Type& typeToCheck, const Type& baseType) { return typeToCheck.Is(baseType); }
  static bool IsSubclassOfRawGeneric(const Type& typeToCheck, std::string_view generic);  // of "Pool", registered as "Pool<Coin>"

private:
  Types m_baseTypes;
};

}  // namespace game

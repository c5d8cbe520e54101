/*
 * Sorts a copy of the members by OrderIndex and writes them into one JSON object, leaving out
 * those equal to their default if asked to.
 */
#include "game/devtools/JsonFieldExtractor.h"

#include <algorithm>

#include "engine/base/Json.h"

namespace game {

// An alternative other than these three becomes a null Json.
static Json ToJson(const Value& value) {
  if (const bool* flag = std::get_if<bool>(&value)) return *flag;
  if (const double* number = std::get_if<double>(&value)) return *number;
  if (const std::string* text = std::get_if<std::string>(&value)) return *text;
  return {};
}

std::string JsonFieldExtractor::SerializeToJson(std::vector<Member> members, bool isIndented, bool ignoreDefaultValues) {
  // Stable, so members with the same OrderIndex keep the order they came in.
  std::stable_sort(members.begin(), members.end(), [](const Member& a, const Member& b) { return a.mark.OrderIndex < b.mark.OrderIndex; });
  Json json = Json::object();
  for (const Member& member : members) {
    if (ignoreDefaultValues && member.value == ToJson(member.mark.DefaultValue)) continue;
    // If two members end up with the same name, the later value replaces the earlier one.
    json[member.mark.FieldName.empty() ? member.name : member.mark.FieldName] = member.value;
  }
  return JsonText(json, isIndented ? 2 : -1);
}

}  // namespace game

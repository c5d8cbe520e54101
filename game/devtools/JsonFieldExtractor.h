#pragma once
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "game/core/InspectorAttributes.h"

namespace game {

// Writes the marked members of a level's data, in the order and by the names of their marks.
struct JsonFieldExtractor {
  struct Member {
    std::string name;
    JsonFieldAttribute mark;
    Json value;
  };
  static std::string SerializeToJson(std::vector<Member> members, bool isIndented, bool ignoreDefaultValues);
};

}  // namespace game

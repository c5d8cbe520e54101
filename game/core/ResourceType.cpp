#include "game/core/ResourceType.h"

namespace game {

void ResourceData::Describe(Fields& fields) { fields(NAMED(resourceType))(NAMED(amount)); }

void LiveOpsTournamentsResourceData::Describe(Fields& fields) { fields(NAMED(resourceType))(NAMED(amount)); }

}  // namespace game

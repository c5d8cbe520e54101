/*
 * Describes amounts of resources for storage, prints them as JSON and does arithmetic on amounts.
 */
#include "game/core/ResourceType.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"

namespace game {

void ResourceData::Describe(Fields& fields) { fields(NAMED(resourceType))(NAMED(amount)); }

void LiveOpsTournamentsResourceData::Describe(Fields& fields) { fields(NAMED(resourceType))(NAMED(amount)); }

std::string ResourceData::ToString() const { return JsonText(ToJson(*this)); }
std::string LiveOpsTournamentsResourceData::ToString() const { return JsonText(ToJson(*this)); }

// 10 times 0.25 is 2.5 and gives 2.
int Times(int amount, float multiplier) { return ToInt(float(amount) * multiplier); }
// A double holds any sum of two ints exactly, so 2147483647 + 1 can't overflow before ToInt limits
// it.
int AddInRange(int a, int b) { return ToInt(double(a) + b); }

}  // namespace game

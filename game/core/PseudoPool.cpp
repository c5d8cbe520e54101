/*
 * Draws a random name of a wanted length from a described list, and can dump the whole list for
 * developers.
 */
#include "game/core/PseudoPool.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/device/Device.h"

namespace game {

static std::string Refuse(const char* reason, int min, int max) {
  Log::Write(LogType::Warning, reason + std::to_string(min) + " max:" + std::to_string(max) + " return empty");
  return "";
}

void PseudoPool::Describe(Fields& fields) {
  fields("_strings", _strings, "_Strings").Operation<&PseudoPool::PrintAllStrings>("PrintAllStrings");
}

std::string PseudoPool::GetRandomString(int min, int max) const {
  const bool isBounded = max != -1;
  // Both ends are excluded: 3 and 8 admit lengths 4 to 7, while 3 and 4 pass this check though no
  // length lies between them.
  if (isBounded && max < min) return Refuse("Error string size asked with min:", min, max);
  // Each misfit is erased from this copy, so no entry is tried twice, the loop ends, and the pool
  // itself stays whole.
  std::vector<std::string> left = _strings;
  while (!left.empty()) {
    const auto drawn = left.begin() + Random::Range(0, int(left.size()));
    // Copied out before the erase makes the iterator invalid.
    const std::string name = *drawn;
    left.erase(drawn);
    // Counted in UTF-16 units, not bytes: an accented letter that takes two bytes in UTF-8 can
    // count as one.
    const int length = int(ToUtf16(name).size());
    if (length > min && (!isBounded || length < max)) return name;
  }
  return Refuse("No string selection found with min:", min, max);
}

void PseudoPool::PrintAllStrings() {
  std::string all;
  for (const std::string& name : _strings) all += name + "\n";
  Log::Write(LogType::Log, all);
  Device::SetClipboard(all);
}

}  // namespace game

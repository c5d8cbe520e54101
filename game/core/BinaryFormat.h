#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

namespace game {

using BinaryValue = std::variant<int32_t, bool, float, double, std::string>;

// One value as a stream of [MS-NRBF], the remoting binary format.
std::string ToBinary(const BinaryValue&);
BinaryValue FromBinary(std::string_view bytes);  // throws when it holds anything else

}  // namespace game

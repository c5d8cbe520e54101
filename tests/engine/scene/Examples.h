#pragma once
#include <map>
#include <string>

namespace engine {

const std::map<std::string, std::string>& Examples();  // content files by their addresses

}  // namespace engine

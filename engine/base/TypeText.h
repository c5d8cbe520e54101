#pragma once
#include <string>

namespace engine::detail {

std::string ReadTypeText(const char* text);  // of TypeText: "… [T = game::Hole]" is game::Hole

}  // namespace engine::detail

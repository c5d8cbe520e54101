#pragma once
#include <string>

namespace game {

struct Links {
  static void Open(std::string url);  // a page or a mail, with the player's own programs; tells him when there is none
};

}  // namespace game

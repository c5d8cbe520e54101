#pragma once

namespace game {

void RegisterEconomy();  // this room's classes, so that content can name them

}  // namespace game

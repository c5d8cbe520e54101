#pragma once

namespace game {

void RegisterLevels();  // this room's classes, so that content can name them

}  // namespace game

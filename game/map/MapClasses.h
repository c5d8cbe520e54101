#pragma once

namespace game {

void RegisterMap();  // this room's classes, so that content can name them

}  // namespace game

#pragma once

namespace game {

void RegisterHole();  // this room's classes, so that content can name them

}  // namespace game

#pragma once

namespace game {

void RegisterHud();  // this room's classes, so that content can name them

}  // namespace game

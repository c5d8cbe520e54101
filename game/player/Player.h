#pragma once

namespace game {

void RegisterPlayer();  // this room's classes, so that content can name them

}  // namespace game

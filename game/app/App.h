#pragma once

namespace game {

void RegisterApp();  // this room's classes, so that content can name them

}  // namespace game

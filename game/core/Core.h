#pragma once

namespace game {

void RegisterCore();  // this room's classes, so that content can name them

}  // namespace game

#pragma once

namespace game {

void RegisterSystem();  // this room's classes, so that content can name them

}  // namespace game

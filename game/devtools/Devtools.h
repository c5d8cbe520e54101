#pragma once

namespace game {

void RegisterDevtools();  // this room's classes, so that content can name them

}  // namespace game

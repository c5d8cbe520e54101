#pragma once

namespace game {

void RegisterHome();  // this room's classes, so that content can name them

}  // namespace game

#pragma once

namespace game {

void RegisterFeel();  // this room's classes, so that content can name them

}  // namespace game

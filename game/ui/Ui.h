#pragma once

namespace game {

void RegisterUi();  // this room's classes, so that content can name them

}  // namespace game

#pragma once

namespace game {

void RegisterMatch();  // this room's classes, so that content can name them

}  // namespace game

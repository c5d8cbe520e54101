#pragma once

namespace game {

void RegisterCore();  // this room's classes, so that content can name them
void StartCore();     // before the first scene: opens whatever is stored

}  // namespace game

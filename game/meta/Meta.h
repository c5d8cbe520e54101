#pragma once

namespace game {

void RegisterMeta();  // this room's classes, so that content can name them

}  // namespace game

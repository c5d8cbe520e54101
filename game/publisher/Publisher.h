#pragma once

namespace game {

void RegisterPublisher();  // this room's classes, so that content can name them

}  // namespace game

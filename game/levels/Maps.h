#pragma once

namespace game {

void RegisterMaps();  // the classes of maps and stages, so that content can name them

}  // namespace game

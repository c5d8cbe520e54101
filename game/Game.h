#pragma once

namespace game {

void RegisterGame();  // all classes that content, services and signals name: the stand-ins', each room's and the samples'

}  // namespace game

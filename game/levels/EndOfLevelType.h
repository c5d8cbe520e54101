#pragma once

namespace game {

// What follows when the goals of a level are done.
enum class EndOfLevelType { None, KeepGoing, FeverTime, InfiniteTower, Bonus };

}  // namespace game

#pragma once

namespace game {

enum class StoreRewardGrade { None, Smallest, Smaller, Small, Medium, Big, Bigger, Biggest };  // how much it looks

}  // namespace game

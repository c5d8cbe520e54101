#pragma once
#include <string_view>

namespace game {

enum class LevelGoalType { None, Score, Eat, Percent, Loot };

// All that differs from one kind of goal to another where goals are read, shown and reported. What counts for it, its handler knows.
struct GoalKind {
  bool asksForThings;                // of one sort: they give it name and icon
  std::string_view amount;           // how its target is written; empty: there is none, one gets as many as there is time for
  std::string_view name, icon;       // a text and a picture
  std::string_view reminder;         // a text
  std::string_view nameInAnalytics;  // of the game's own report
  static GoalKind Of(LevelGoalType);
  bool HasTarget() const { return !amount.empty(); }
};

}  // namespace game

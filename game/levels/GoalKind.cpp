/*
 * Maps each type of goal to its fixed row of formats, text keys, icon and analytics name; the
 * values follow the field order of GoalKind.
 */
#include "game/levels/GoalKind.h"

namespace game {

GoalKind GoalKind::Of(LevelGoalType type) {
  switch (type) {
    case LevelGoalType::Score:
      return {false, "{0:#,0}", "TXT_GOAL_SCORE", "icons/star", "TXT_HINT_EAT_EVERYTHING", "score_points"};
    case LevelGoalType::Eat:
      return {true, "x{0:#,0}", "", "", "TXT_HINT_COLLECT_ITEMS", "collect_items"};
    case LevelGoalType::Percent:
      return {false, "{0}%", "TXT_GOAL_PERCENT", "icons/globe", "TXT_HINT_EAT_100_PERCENT", "collect_landmark"};
    case LevelGoalType::Loot:
      // The empty amount makes HasTarget false.
      return {true, "", "", "", "TXT_HINT_LOOT_CURRENCY", "collect_landmark"};
    case LevelGoalType::None:
      break;
  }
  return {};
}

}  // namespace game

/*
 * Lists the fields of the break configs and finds how many breaks a level's duration gets.
 */
#include "game/levels/HalfBreakConfigs.h"

#include "engine/base/Json.h"
#include "game/player/GameData.h"

namespace game {

void HalfBreakSettingsConfig::Describe(Fields& f) { f(NAMED(Active))(NAMED(GameTimeHalfBreaks))(NAMED(LevelRequirement)); }

int HalfBreakSettingsConfig::GetNumberOfBreaks(int gameTime) {
  if (LevelRequirement >= GameData::CurrentLevelIndex()) return 0;
  if (!m_gameTimeHalfBreaks) {
    // Set before parsing, so the text is read once, even if it turns out broken.
    m_gameTimeHalfBreaks.emplace();
    Guard("the table of breaks", [this] {
      const Json table = Json::parse(GameTimeHalfBreaks);
      for (const auto& [seconds, count] : table.items()) (*m_gameTimeHalfBreaks)[std::stoi(seconds)] = count.get<int>();
    });
  }
  // Takes the last entry not above gameTime: by the default table 150 gives 1, and 59 gives 0.
  const auto next = m_gameTimeHalfBreaks->upper_bound(gameTime);
  return next == m_gameTimeHalfBreaks->begin() ? 0 : std::prev(next)->second;
}

void HalfBreakConfig::Describe(Fields& f) { f(NAMED(isEnabled))(NAMED(gameDuration))(NAMED(halfBreaksCount)); }

}  // namespace game

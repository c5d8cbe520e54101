/*
 * Stores the player's results by level, drops empty entries on reading, and saves through GameData
 * when a level is cleared.
 */
#include "game/player/LevelsPersistentData.h"

#include "game/player/GameData.h"

namespace game {

void LevelPersistentData::Describe(Fields& f) { f(NAMED(StarsEarned))(NAMED(BestTimeInSeconds)); }

bool LevelPersistentData::UpdateBestTimeIfBetter(Duration newTime) {
  // Whole seconds are kept, so after 42.7 the best is 42, and 42.5 doesn't beat it.
  if (BestTimeInSeconds >= 0 && newTime.Seconds() >= BestTimeInSeconds) return false;
  BestTimeInSeconds = int(newTime.Seconds());
  return true;
}

void LevelsPersistentData::Describe(Fields& f) {
  f(NAMED(m_levels));
  if (!f.IsReading()) return;
  // Walks through a copy, since entries are removed from the original.
  for (auto [level, result] : Table(m_levels))
    if (!result) m_levels.Remove(level);  // a damaged text can name a level without its result
}

void LevelsPersistentData::ClearDataForLevel(int levelIndex) {
  if (!m_levels.Contains(levelIndex)) return;
  m_levels.Remove(levelIndex);
  GameData::SaveLevelsData();
}

bool LevelsPersistentData::operator==(const LevelsPersistentData& other) const {
  if (m_levels.Count() != other.m_levels.Count()) return false;
  for (auto [level, result] : m_levels) {
    const std::shared_ptr<LevelPersistentData>* theirs = other.m_levels.Find(level);
    // Compares the results themselves, not the pointers, and relies on none being empty.
    if (!theirs || !(*result == **theirs)) return false;
  }
  return true;
}

}  // namespace game

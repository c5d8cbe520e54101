#pragma once
#include <memory>

#include "engine/base/DateTime.h"
#include "game/core/SerializableDictionary.h"

namespace game {

struct LevelPersistentData {   // how well the player did in one level
  int StarsEarned = 0;         // 0 to 3
  int BestTimeInSeconds = -1;  // -1: none
  Duration BestTime() const { return Duration::FromSeconds(BestTimeInSeconds); }
  bool UpdateBestTimeIfBetter(Duration newTime);
  bool operator==(const LevelPersistentData&) const = default;
  void Describe(Fields&);
};

class LevelsPersistentData {
public:
  using Table = SerializableDictionary<int, std::shared_ptr<LevelPersistentData>>;  // by the level's place in the whole sequence
  const Table& Levels() const { return m_levels; }
  void SetDataForLevel(int levelIndex, std::shared_ptr<LevelPersistentData> data) { m_levels[levelIndex] = std::move(data); }
  void ClearDataForLevel(int levelIndex);  // and saves
  bool operator==(const LevelsPersistentData& other) const;
  void Describe(Fields&);

private:
  Table m_levels;
};

}  // namespace game

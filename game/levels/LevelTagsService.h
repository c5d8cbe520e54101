#pragma once
#include <cstdint>
#include <map>

#include "game/core/IService.h"

namespace game {

class LevelsService;

enum class LevelTags : int64_t {
  None = 0,
  Normal = 0x1,
  Hard = 0x2,
  SuperHard = 0x4,
  Score = 0x400,
  Eat = 0x800,
  Percent = 0x1000,
  Loot = 0x2000,
  PlayerAttack = 0x100000,
  Bonus = 0x200000
};
inline LevelTags operator|(LevelTags a, LevelTags b) { return LevelTags(int64_t(a) | int64_t(b)); }
inline LevelTags operator&(LevelTags a, LevelTags b) { return LevelTags(int64_t(a) & int64_t(b)); }
LevelTags ParseLevelTag(const std::string& nameOrNumber);  // None: there is no such tag

// Says of what kind a level is: its difficulty and its goals.
class LevelTagsService : public Object, public virtual IService {
public:
  explicit LevelTagsService(Ptr<LevelsService> levelsService) : m_levelsService(std::move(levelsService)) {}
  void Dispose() override { m_levelTagsCache.clear(); }
  LevelTags GetLevelTags(int levelIndex);  // None without such a level
  bool HasAnyTag(int levelIndex, LevelTags tags) { return (GetLevelTags(levelIndex) & tags) != LevelTags::None; }
  bool HasAllTags(int levelIndex, LevelTags tags) { return (GetLevelTags(levelIndex) & tags) == tags; }

private:
  Ptr<LevelsService> m_levelsService;
  std::map<int, LevelTags> m_levelTagsCache;
};

}  // namespace game

/*
 * Sums up a level's difficulty, goals and special kinds as bit flags and remembers them by level
 * index. GetLevelTags builds the flags from LevelConfig, and HasAnyTag and HasAllTags test against
 * them.
 */
#include "game/levels/LevelTagsService.h"

#include "engine/base/Number.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelGoalData.h"
#include "game/levels/LevelsService.h"

namespace game {

LevelTags ParseLevelTag(const std::string& nameOrNumber) {
  static const std::map<std::string, LevelTags> s_tags{{"Normal", LevelTags::Normal},
                                                       {"Hard", LevelTags::Hard},
                                                       {"SuperHard", LevelTags::SuperHard},
                                                       {"Score", LevelTags::Score},
                                                       {"Eat", LevelTags::Eat},
                                                       {"Percent", LevelTags::Percent},
                                                       {"Loot", LevelTags::Loot},
                                                       {"PlayerAttack", LevelTags::PlayerAttack},
                                                       {"Bonus", LevelTags::Bonus}};
  int64_t number = 0;
  // Numbers are tried first and taken as raw bits, so one text can stand for several tags: "3072"
  // is Score and Eat together.
  if (TryReadNumber(nameOrNumber, number)) return LevelTags(number);
  const auto found = s_tags.find(nameOrNumber);
  return found == s_tags.end() ? LevelTags::None : found->second;
}

static LevelTags TagOf(LevelDifficulty difficulty) {
  if (difficulty == LevelDifficulty::Hard) return LevelTags::Hard;
  // Special has no tag of its own and counts as Normal.
  return difficulty == LevelDifficulty::SuperHard ? LevelTags::SuperHard : LevelTags::Normal;
}

LevelTags LevelTagsService::GetLevelTags(int levelIndex) {
  const auto cached = m_levelTagsCache.find(levelIndex);
  if (cached != m_levelTagsCache.end()) return cached->second;
  const Ref<LevelConfig> level = m_levelsService->GetLevelData(levelIndex);
  // Not remembered, so a level that turns up later is still found.
  if (!level || !level->stageData) return LevelTags::None;
  LevelTags tags = TagOf(level->LevelDifficulty());
  // Works by name: a goal type gets its tag only if both are spelled alike, and otherwise adds no
  // bit.
  for (const Ptr<LevelGoalData>& goal : level->goals) tags = tags | ParseLevelTag(EnumName(goal->m_goalType));
  if (level->IsAttackLevel()) tags = tags | LevelTags::PlayerAttack;
  if (level->IsBonusLevel()) tags = tags | LevelTags::Bonus;
  // Stays until Dispose, so later changes to the level don't show.
  return m_levelTagsCache[levelIndex] = tags;
}

}  // namespace game
